namespace Kelthorn.Tools.Economy.Model;

/// <summary>A value that grows by the same amount with every level.</summary>
/// <param name="First">Value at level 1.</param>
/// <param name="More">Increase with each further level.</param>
internal readonly record struct Steps(int First, int More)
{
    public int At(int level) => First + More * (level - 1);
}
