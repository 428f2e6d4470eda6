namespace Kelthorn.Tools.Economy.Model;

// The game's own names and numbers, as far as the economy speaks of them. Saves and rewards hold the numbers.

internal enum Arrowhead { Empty, Fire, Cluster, Bomb, Ice, Tesla, Arc, Sword, Laser, Shard, Acid, Vampire, Dispel, Ghost }

/// <summary>Rarity of arrows and of the quiver's places that take them.</summary>
internal enum SlotKind { Random, Normal, Rare, Epic }

internal enum Rarity { Normal, Rare, Epic, Legendary }

internal enum BodyPart { Leg, Hip, Spine1, Spine2, Spine3, Head, Shoulder, Forearm }

internal enum World { Swamp, Vulcan, Castle, Ice, Jungle, Training }

/// <summary>Currencies, then the cards: of the arrows from Empty on, of heart, bow, shield, flag, quiver and force.</summary>
internal enum Resource
{
    Coins, Gems, Keys, Dust,
    Feather, Ember, Seed, BlackPowder, IceShard, CopperCoil, MoonSilver, Whetstone, Lens, Thorn, SourSap, BatWing, WhiteSalt, Veil,
    RedMoss, YewStave, SteelPlate, BannerSilk, Strap, IronRing,
    TokenBP = 54,
}

internal enum RewardKind { None, Customize, Resource, Chest, Gift, Arrow, Arena, Map, Emoji }

internal enum ItemKind { Hat, Sticker, Bow, Dust, Glasses, Beard, Emoji, Phrase }

internal enum GiftKind { Gift1 = 1, Gift2, Gift3, Gift4, Gift_tutor, Royal }

internal enum ChestKind { Chest1 = 1, Chest2, Chest3, Chest4, Chest5, Chest6, Chest_tutor, Chest_tutor_lvlUP }

/// <summary>What luck keeps count of: the longer it has been missing, the likelier it comes.</summary>
internal enum PityKind { Coins, Gems, Keys, Dust, Resource, Customize }

internal enum Difficulty { Easy, Medium, Hard, AdsQuest }

/// <summary>What a level brings.</summary>
internal enum Prize { None, Arrow, Arena, Chest, Gold, Gem, Map, Keys, Gift }
