namespace Kelthorn.Tools.Economy.Model;

/// <summary>A value that grows by the same amount with every level.</summary>
/// <param name="First">Value at level 1.</param>
/// <param name="Increase">Increase per level.</param>
internal readonly record struct LinearGrowth(int First, int Increase)
{
    public int At(int level) => First + Increase * (level - 1);
}
