namespace Kelthorn.Shop;

public enum PriceCurrency
{
    Any = 0,
    Gems = 1,
    Coins = 2,
    Keys = 3,
    Free = 4,
}
