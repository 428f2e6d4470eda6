namespace Kelthorn.Tools.Economy.Players;

/// <summary>Where something came from.</summary>
internal enum Source { Duel, Gift, Level, Pass, Free, Chest, Double, Shop, Advert, Offer }

/// <summary>What one day brought; read by the report.</summary>
internal sealed class Book
{
    public int Duels { get; set; }
    public int Wins { get; set; }
    public int Upgrades { get; set; }
    public int LevelUps { get; set; }
    public int Chests { get; set; }

    /// <summary>Things out of a chest that were owned already.</summary>
    public int Doubles { get; set; }
    public int Bought { get; set; }

    /// <summary>Also those whose season was over before, if they had got too much time.</summary>
    public List<Quest> Done { get; } = [];

    /// <summary>Things that lack only coins in the evening: so many does a player have to choose between.</summary>
    public int Poor { get; set; }

    /// <summary>Duels in a lower arena because the entry was too dear.</summary>
    public int Broke { get; set; }

    /// <summary>Gifts that found no place.</summary>
    public int Burnt { get; set; }

    /// <summary>Wins without a token for the pass.</summary>
    public int Dry { get; set; }

    public int Offers { get; set; }

    /// <summary>Gems that the shop would have taken more for what was in offers.</summary>
    public float Saved { get; set; }

    public Dictionary<(ResourceType What, Source From), int> Gains { get; } = [];
}
