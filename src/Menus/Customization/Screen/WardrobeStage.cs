using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Layout area of 1920 x 1080 units for the content beside the wardrobe's item list, such as the flag editor. In a narrow window, the area
/// shrinks so that the content still fits beside the list.
/// </summary>
public sealed class WardrobeStage : Component
{
    /// <summary>Horizontal bounds for the content of this area, in its local units.</summary>
    public const float Left = 84, Right = 1134;

    /// <summary>Width of the item list and its tabs, in canvas units.</summary>
    private const float ListWidth = 772;

    /// <summary>
    /// Distance from the top of the area down to the archer's feet, in local units. The area is positioned so that the feet are level with
    /// the ground in the background.
    /// </summary>
    private const float GroundY = 846;

    /// <summary>Converts an archer's pose from the coordinates of this area to those of the page background.</summary>
    /// <param name="pose">The pose to convert.</param>
    /// <param name="windowSize">Size of the window, in canvas units.</param>
    public static PoseData ToBackgroundPose(PoseData pose, Vector2 windowSize)
    {
        var (scale, corner) = GetLayout(windowSize);
        float drawing = PaperBackground.GetScale(windowSize);
        return pose with
        {
            Feet = Map(pose.Feet),
            HeadHeight = pose.HeadHeight * scale / drawing,
            FlagPosition = Map(pose.FlagPosition),
            FlagUnit = pose.FlagUnit * scale / drawing,
        };

        SKPoint Map(SKPoint at)
        {
            var onDrawing = (corner + new Vector2(at.X, at.Y) * scale - windowSize / 2) / drawing;
            return new(Style.W / 2 + onDrawing.X, Style.H / 2 + onDrawing.Y);
        }
    }

    protected override void OnCreated()
    {
        var rect = Object.Rect;
        rect.Pivot = new(0, 1);
        rect.Anchor(0, 1).SizeDelta = new(Style.W, Style.H);
        var page = (RectTransform)rect.Parent!;
        Listen(() => page.SizeChanged += UpdateLayout, () => page.SizeChanged -= UpdateLayout);
        UpdateLayout();

        void UpdateLayout()
        {
            var (scale, corner) = GetLayout(page.Size);
            rect.LocalScale = new(scale, scale, 1);
            rect.AnchoredPosition = new(corner.X, -corner.Y);
        }
    }

    /// <summary>Returns the area's scale and the position of its top left corner. All positions and sizes are in canvas units.</summary>
    private static (float Scale, Vector2 Corner) GetLayout(Vector2 windowSize)
    {
        float scale = MathF.Min(1, (windowSize.X - ListWidth - Style.SideMargin) / (Right - Left));
        float ground = windowSize.Y / 2 + (GroundY - Style.H / 2) * PaperBackground.GetScale(windowSize);
        float left = scale < 1 ? Style.SideMargin - Left * scale : (windowSize.X - Style.W) / 2;
        return (scale, new(left, ground - GroundY * scale));
    }
}
