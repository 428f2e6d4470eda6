using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The birds of a level; not every level has any.</summary>
public sealed class BirdsController : SingleScript<BirdsController>
{
    /// <summary>Where the birds are; nothing in a level without them.</summary>
    public static SerData[] GetPosData() => [];

    protected override void Construct() { }

    protected override void Dispose() { }
}
