using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>An arrow, on the bow, in flight and where it ends.</summary>
public sealed class ArrowController : Script
{
    /// <summary>The same in both players' games; 0 until it flies.</summary>
    public uint Id { get; set; }

    /// <summary>It makes no difference which part of a body it hits.</summary>
    public bool IsIgnoreParts => false;
}
