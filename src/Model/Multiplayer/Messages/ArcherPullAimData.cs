using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>One batch of the stream that is sent while an archer aims.</summary>
/// <param name="Loc">The archer.</param>
/// <param name="Pull">How far the bow is pulled now.</param>
/// <param name="ListAims">All aim values since the last batch.</param>
public readonly record struct ArcherPullAimData(Location Loc, float Pull, List<float>? ListAims);
