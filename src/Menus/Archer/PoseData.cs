using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>
/// Placement and stance of the player's archer and flag behind a menu page. Lengths are in units of the 1920 × 1080 background drawing.
/// </summary>
/// <param name="Name">Name of the pose, for debugging.</param>
/// <param name="Feet">Position of the archer's feet on the ground.</param>
/// <param name="HeadHeight">Height of the archer's head, or 0 to hide the archer.</param>
/// <param name="FlagPosition">Position of the flagpole's base.</param>
/// <param name="FlagUnit">Scale of the flag, given as the length of one world unit. Pass 0 to hide the flag.</param>
/// <param name="Stance">Name of the archer's stance in content/Look/moves.txt.</param>
/// <param name="BackgroundOffset">
/// Distance by which the blurred background is shifted to the left, so that its light source is behind the page's main content.
/// </param>
public readonly record struct PoseData(
    string Name, SKPoint Feet, float HeadHeight,
    SKPoint FlagPosition, float FlagUnit,
    string Stance, float BackgroundOffset = 0)
{
    /// <summary>
    /// Interpolates between this pose and another. The stance and the background offset aren't interpolated, but change immediately.
    /// </summary>
    /// <param name="to">The pose to interpolate to.</param>
    /// <param name="progress">Interpolation progress, from 0 (this pose) to 1 (the other pose).</param>
    public PoseData Towards(PoseData to, float progress) => to with
    {
        Feet = Shape.Mix(Feet, to.Feet, progress),
        HeadHeight = float.Lerp(HeadHeight, to.HeadHeight, progress),
        FlagPosition = Shape.Mix(FlagPosition, to.FlagPosition, progress),
        FlagUnit = float.Lerp(FlagUnit, to.FlagUnit, progress),
    };
}
