import home from '../../../../public/assets/icons/home.svg' with { loader: 'text' };
import login from '../../../../public/assets/icons/login.svg' with { loader: 'text' };
import more from '../../../../public/assets/icons/more.svg' with { loader: 'text' };
import portfolio from '../../../../public/assets/icons/portfolio.svg' with { loader: 'text' };
import register from '../../../../public/assets/icons/register.svg' with { loader: 'text' };
import loader from '../../../../public/assets/loader/loader.svg' with { loader: 'text' };
import search from '../../../../public/assets/search-input/search.svg' with { loader: 'text' };

/** The drawings of the first screen come with the app: fetched one by one, they held it up and came after it. */
export const firstPictures: Readonly<Record<string, string>> = {
  'assets/icons/home.svg': home,
  'assets/icons/login.svg': login,
  'assets/icons/more.svg': more,
  'assets/icons/portfolio.svg': portfolio,
  'assets/icons/register.svg': register,
  'assets/loader/loader.svg': loader,
  'assets/search-input/search.svg': search,
};
