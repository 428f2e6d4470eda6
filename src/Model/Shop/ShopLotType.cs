namespace Kelthorn.Shop;

public enum ShopLotType
{
    Undefined = 0,
    Resource = 1,
    Coins = 2,
    Key = 3,
    Gift = 4,
    Chest = 5,
    Normal_Customization = 6,
    Rare_Customization = 7,
    Epic_Customization = 8,
    Legendary_Customization = 9,
}
