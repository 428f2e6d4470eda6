namespace Kelthorn.Look;

/// <summary>A reward that is compared only by its appearance. Rewards that look the same are equal and share a cached image.</summary>
/// <param name="Id">ID of the reward's appearance.</param>
/// <param name="Prize">The reward.</param>
public sealed record ShownPrize(string Id, Prize Prize)
{
    public bool Equals(ShownPrize? other) => Id == other?.Id;

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
}
