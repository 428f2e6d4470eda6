namespace Kelthorn.Menus;

/// <summary>
/// Reasons for showing a notification badge, such as a new wardrobe item or an affordable upgrade. Upgrade badges are looked up by name:
/// "Upg_" or "UpgArrow_", followed by the name of the upgrade or arrow.
/// </summary>
public enum BadgeType
{
    None = 0,
    Customize = 1,
    Upgrades = 2,
    Customize_Flag = 3,
    Customize_Helmet = 4,
    Customize_Glasses = 5,
    Customize_Beard = 6,
    Customize_Bow = 7,
    Upg_Bow = 8,
    Upg_Arrows = 9,
    Upg_Quiver = 10,
    Upg_Shield = 11,
    Upg_Flag = 12,
    Upg_Force = 13,
    Upg_Heart = 14,
    UpgArrow_Empty = 15,
    UpgArrow_Fire = 16,
    UpgArrow_Cluster = 17,
    UpgArrow_ = 18,
    UpgArrow_Bomb = 19,
    UpgArrow_Ice = 20,
    UpgArrow_Tesla = 21,
    UpgArrow_Arc = 22,
    UpgArrow_Sword = 23,
    UpgArrow_Laser = 24,
    UpgArrow_Shard = 25,
    UpgArrow_Acid = 26,
    Customize_Emoji = 27,
    Customize_Phrases = 28,
    UpgArrow_Vampire = 29,
    UpgArrow_Dispel = 30,
    UpgArrow_Ghost = 31,
}
