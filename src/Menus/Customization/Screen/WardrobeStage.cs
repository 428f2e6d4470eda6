using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Keeps its rectangle at 1920 x 1080, in the middle of the room that the shelf leaves free: what a tab is about stands there between <see cref="Left"/> and
/// <see cref="Right"/>, smaller in a narrow window.
/// </summary>
public sealed class WardrobeStage : Component
{
    public const float Left = 84, Right = 1134;

    /// <summary>With the tabs beside it.</summary>
    private const float Shelf = 772;

    /// <summary>Where the archer's feet are: there it meets the ground of the drawing behind the page.</summary>
    private const float Ground = 846;

    /// <summary>A place in the same room, for the archer, who stands on the drawing behind the page.</summary>
    public static PoseData Fit(PoseData pose, Vector2 window)
    {
        var (scale, corner) = In(window);
        float drawing = PaperBackground.ScaleIn(window);
        return pose with { Feet = Map(pose.Feet), Head = pose.Head * scale / drawing, Flag = Map(pose.Flag), FlagUnit = pose.FlagUnit * scale / drawing };

        SKPoint Map(SKPoint at)
        {
            var seen = (corner + new Vector2(at.X, at.Y) * scale - window / 2) / drawing;
            return new(Style.W / 2 + seen.X, Style.H / 2 + seen.Y);
        }
    }

    protected override void OnCreated()
    {
        var rect = Object.Rect;
        rect.Pivot = new(0, 1);
        rect.Anchor(0, 1).SizeDelta = new(Style.W, Style.H);
        var page = (RectTransform)rect.Parent!;
        Listen(() => page.SizeChanged += Follow, () => page.SizeChanged -= Follow);
        Follow();

        void Follow()
        {
            var (scale, corner) = In(page.Size);
            rect.LocalScale = new(scale, scale, 1);
            rect.AnchoredPosition = new(corner.X, -corner.Y);
        }
    }

    /// <param name="window">In canvas units.</param>
    private static (float Scale, Vector2 Corner) In(Vector2 window)
    {
        float scale = MathF.Min(1, (window.X - Shelf - Style.Side) / (Right - Left));
        float ground = window.Y / 2 + (Ground - Style.H / 2) * PaperBackground.ScaleIn(window);
        return (scale, new(scale < 1 ? Style.Side - Left * scale : (window.X - Style.W) / 2, ground - Ground * scale));
    }
}
