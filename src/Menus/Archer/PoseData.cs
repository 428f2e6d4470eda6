using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>
/// Position, size and stance of the player's archer and flag behind a menu page. Lengths are in units of the 1920 × 1080 background
/// drawing.
/// </summary>
/// <param name="Name">Name of the pose, for debugging.</param>
/// <param name="Feet">Point on the ground below the archer.</param>
/// <param name="HeadHeight">Height of the archer's head, or 0 to hide the archer.</param>
/// <param name="FlagPosition">Position of the flagpole's base.</param>
/// <param name="FlagUnit">Scale of the flag, as the length of one world unit. Pass 0 to hide the flag.</param>
/// <param name="Stance">Name of the archer's stance in content/Look/moves.txt.</param>
/// <param name="BackgroundOffset">
/// How far the blurred background is shifted to the left. This moves the camp's lamp behind the page's main content.
/// </param>
public readonly record struct PoseData(string Name, SKPoint Feet, float HeadHeight, SKPoint FlagPosition, float FlagUnit, string Stance, float BackgroundOffset = 0)
{
    /// <summary>
    /// Interpolates between this pose and another. The stance and the background offset switch to the target's immediately.
    /// </summary>
    /// <param name="to">The target pose.</param>
    /// <param name="progress">Progress of the movement, from 0 to 1.</param>
    public PoseData Towards(PoseData to, float progress) => to with
    {
        Feet = Shape.Mix(Feet, to.Feet, progress),
        HeadHeight = float.Lerp(HeadHeight, to.HeadHeight, progress),
        FlagPosition = Shape.Mix(FlagPosition, to.FlagPosition, progress),
        FlagUnit = float.Lerp(FlagUnit, to.FlagUnit, progress),
    };
}
