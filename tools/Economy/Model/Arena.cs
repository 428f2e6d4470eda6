namespace Kelthorn.Tools.Economy.Model;

/// <summary>An arena: what a duel there pays, and for whom it is.</summary>
internal sealed record Arena(int Number)
{
    public const int Count = 8;

    public const int Gems = 1;
    public const int PassExp = 10;

    /// <summary>How strong players are when the next arena opens for them; <c>play</c> tells.</summary>
    private static readonly int[] borders = [1000, 1290, 1750, 2050, 2330, 2550, 2800];

    public static readonly Arena[] All = [.. Enumerable.Range(1, Count).Select(static number => new Arena(number))];

    /// <summary>The last three lie in worlds that one knows, at dusk.</summary>
    public World World => Number switch
    {
        1 => World.Swamp,
        2 or 6 => World.Castle,
        3 or 7 => World.Ice,
        5 => World.Vulcan,
        _ => World.Jungle,
    };

    public int Coins => Costs.Nice(Dials.CoinsPerWin * MathF.Pow(Dials.CoinGrowth, Number - 1));
    public int Entry => Number == 1 ? 0 : Costs.Nice(Coins * 0.1f); // the first is free: nobody is ever stuck
    public int ExpWin => Dials.ExpPerWin + 2 * (Number - 1);
    public int ExpLose => ExpWin / 3;

    public (int From, int To) Strength => (Number == 1 ? 0 : borders[Number - 2], Number == Count ? 9999 : borders[Number - 1]);
}
