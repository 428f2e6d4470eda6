using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Adds padding to a layout group, so that a notch doesn't hide the first or last element of a list. The list can still scroll under the
/// notch.
/// </summary>
public sealed class SafeArea4Layout : SafeArea
{
    private Padding? authored;

    protected override void Apply(Area safe, Vector2 screen)
    {
        var group = Object.Get<LayoutGroup>()!;
        authored ??= group.Padding;
        float notch = MathF.Truncate(MathF.Max(safe.Left, screen.X - safe.Right) / Canvas.PixelsPerUnit);
        group.Padding = notch == 0 ? authored.Value : authored.Value with { Left = notch, Right = notch };
        LayoutGroup.RebuildNow(Object.Rect);
    }
}
