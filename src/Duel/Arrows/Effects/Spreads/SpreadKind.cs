namespace Kelthorn.Arrows;

/// <summary>Type of ground effect spread by a <see cref="SpreadController"/>.</summary>
public enum SpreadKind
{
    Fire = 0,
    Ice = 1,
}
