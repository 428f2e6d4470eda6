using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>Message sent regularly while an archer is aiming.</summary>
/// <param name="Loc">The archer.</param>
/// <param name="Pull">How far the bow is currently drawn, from 0 to 1.</param>
/// <param name="ListAims">All aim directions since the previous message, from 0 (straight down) to 1 (straight up).</param>
public readonly record struct ArcherPullAimData(Location Loc, float Pull, List<float>? ListAims);
