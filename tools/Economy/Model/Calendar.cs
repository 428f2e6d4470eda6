namespace Kelthorn.Tools.Economy.Model;

/// <summary>Presents for coming by on seven days, once in a player's life. Each is less than a tenth of what a day brings, but for the bow at the end.</summary>
internal static class Calendar
{
    /// <summary>For the first six days.</summary>
    public static readonly (Resource Kind, int Amount)[]
        Newbie = [(Resource.Coins, 50), (Resource.Dust, 10), (Resource.Gems, 1), (Resource.Coins, 80), (Resource.Dust, 15), (Resource.Gems, 2)],
        Experienced = [(Resource.Coins, 120), (Resource.Dust, 15), (Resource.Gems, 2), (Resource.Coins, 150), (Resource.Dust, 25), (Resource.Gems, 3)];

    /// <summary>For the last day.</summary>
    public const string NewbieBow = "BowFeather", ExperiencedBow = "BowSteel";
}
