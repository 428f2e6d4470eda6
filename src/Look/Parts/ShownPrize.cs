namespace Kelthorn.Look;

/// <summary>A prize as the state of a picture: equal to all that look the same, which then share what is painted.</summary>
/// <param name="Id">Tells its looks from those of all others.</param>
public sealed record ShownPrize(string Id, Prize Prize)
{
    public bool Equals(ShownPrize? other) => Id == other?.Id;

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
}
