namespace Kelthorn.Look;

/// <summary>How strongly a button attracts attention.</summary>
internal enum ButtonEmphasis
{
    /// <summary>A dark card, for actions that are neither the next step nor a choice.</summary>
    Quiet,

    /// <summary>A pale card, for choices and for things that the player owns.</summary>
    Pale,

    /// <summary>A gold card, for the next step. Use at most one per page.</summary>
    Gold,
}
