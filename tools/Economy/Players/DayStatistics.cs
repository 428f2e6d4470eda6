namespace Kelthorn.Tools.Economy.Players;

    /// <summary>Where a player got a resource. <c>Double</c> is the dust for a duplicate item.</summary>
    internal enum Source { Duel, Gift, Level, Pass, Free, Chest, Double, Shop, Advert, Offer }

/// <summary>Statistics of one player on one day, for the report.</summary>
internal sealed class DayStatistics
{
    public int Duels { get; set; }
    public int Wins { get; set; }
    public int Upgrades { get; set; }
    public int LevelUps { get; set; }
    public int Chests { get; set; }

    /// <summary>Number of items from chests that the player already owned.</summary>
    public int Duplicates { get; set; }

    /// <summary>Number of lots bought in the shop. Offers and packs of gems don't count.</summary>
    public int Purchases { get; set; }

    /// <summary>Finished quests. At the end of a season, also unfinished ones that have taken more duels than planned.</summary>
    public List<Quest> RecordedQuests { get; } = [];

    /// <summary>Number of upgrades at the end of the day for which the player has enough cards, but not enough coins.</summary>
    public int UnaffordableUpgrades { get; set; }

    /// <summary>Number of duels in a lower arena because the player couldn't afford the entry fee of the best one.</summary>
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
