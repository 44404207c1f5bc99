import { Injectable } from '@angular/core';
import { newsOperations } from './news';
import { profileOperations } from './profile';
import { restApi } from './rest-api';
import { walletOperations } from './wallet';

/** What the personal area tells of an instrument. */
@Injectable({ providedIn: 'root' })
export class NewsApi extends restApi(newsOperations) {}

/** Login, registration, second factors and verification in the personal area. */
@Injectable({ providedIn: 'root' })
export class ProfileApi extends restApi(profileOperations) {}

/** Deposits, withdrawals and the opening of accounts in the personal area. */
@Injectable({ providedIn: 'root' })
export class WalletApi extends restApi(walletOperations) {}
