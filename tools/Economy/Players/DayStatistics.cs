namespace Kelthorn.Tools.Economy.Players;

    /// <summary>How a player obtained a resource. <c>Double</c> stands for the dust received for a duplicate item.</summary>
    internal enum Source { Duel, Gift, Level, Pass, Free, Chest, Double, Shop, Advert, Offer }

/// <summary>A simulated player's statistics for one day.</summary>
internal sealed class DayStatistics
{
    public int Duels { get; set; }
    public int Wins { get; set; }
    public int Upgrades { get; set; }
    public int LevelUps { get; set; }
    public int Chests { get; set; }

    /// <summary>Number of items from chests that the player already owned.</summary>
    public int Duplicates { get; set; }

    /// <summary>Number of items bought in the shop. Offers, gem packs and the battle pass don't count.</summary>
    public int Purchases { get; set; }

    /// <summary>
    /// Quests completed on this day. On the first day of a season, this also includes unfinished quests from the previous season that had
    /// already taken more duels than planned.
    /// </summary>
    public List<Quest> RecordedQuests { get; } = [];

    /// <summary>Number of upgrades for which the player had enough cards, but not enough coins, at the end of the day.</summary>
    public int UnaffordableUpgrades { get; set; }

    /// <summary>Number of duels fought in a lower arena because the player couldn't afford the entry fee of a higher one.</summary>
    public int DuelsInLowerArena { get; set; }

    /// <summary>Number of gifts that were lost because all gift slots were full.</summary>
    public int LostGifts { get; set; }

    /// <summary>Number of wins without battle pass experience, because the player had no tokens left.</summary>
    public int WinsWithoutToken { get; set; }

    public int OffersBought { get; set; }

    /// <summary>Gems saved by buying items in offers rather than in the shop.</summary>
    public float GemsSaved { get; set; }

    /// <summary>Amount of each resource gained, by source.</summary>
    public Dictionary<(ResourceType What, Source From), int> Gains { get; } = [];
}
