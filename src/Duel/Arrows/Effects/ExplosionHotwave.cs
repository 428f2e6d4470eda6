using System.Numerics;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A ring of paper that spreads from an explosion. It doesn't affect anything.</summary>
internal static class ExplosionHotwave
{
    /// <summary>How long the wave takes to spread, in seconds.</summary>
    private const float SpreadTime = 0.8f;

    /// <summary>Sorting order of the wave: behind archers, flags and obstacles, but in front of the platforms.</summary>
    private const int Order = -2;

    /// <summary>Shows the wave of an explosion.</summary>
    /// <param name="center">Centre of the explosion.</param>
    /// <param name="radius">How far the wave spreads, in world units. The default suits small explosions, such as a fireball's.</param>
    public static void Show(Vector2 center, float radius = 1.9f) => TimedDrawing.Show(
        center.To_XYz(0), SpreadTime, (paper, progress) => Impact.Wave(paper, default, radius * Style.WorldUnit, progress), Order);
}
