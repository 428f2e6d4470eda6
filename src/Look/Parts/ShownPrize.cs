namespace Kelthorn.Look;

/// <summary>A reward that equals any other reward with the same appearance, so that both share a cached picture.</summary>
/// <param name="Id">Identifies the appearance of the reward.</param>
/// <param name="Prize">The reward.</param>
public sealed record ShownPrize(string Id, Prize Prize)
{
    public bool Equals(ShownPrize? other) => Id == other?.Id;

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
}
