namespace Kelthorn.Look;

/// <summary>Visual emphasis of a button.</summary>
internal enum ButtonEmphasis
{
    /// <summary>Dark button, for actions that are neither the next step nor a choice.</summary>
    Quiet,

    /// <summary>Pale button, for choices and for things that the player owns.</summary>
    Pale,

    /// <summary>Gold button, for the next step. Use at most one per page.</summary>
    Gold,
}
