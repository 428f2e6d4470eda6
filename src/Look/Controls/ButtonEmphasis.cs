namespace Kelthorn.Look;

/// <summary>How much a button calls for attention.</summary>
internal enum ButtonEmphasis
{
    /// <summary>Everything else: a dark card.</summary>
    Quiet,

    /// <summary>A choice, or what the player owns.</summary>
    Pale,

    /// <summary>The next step, once on a page.</summary>
    Gold,
}
