using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Adds padding to a horizontal list to keep its first and last elements clear of a notch. The list can still scroll under the notch.
/// </summary>
public sealed class SafeArea4Layout : SafeArea
{
    private Padding? originalPadding;

    protected override void Apply(Area safeArea, Vector2 screenSize)
    {
        var group = Object.Get<LayoutGroup>()!;
        originalPadding ??= group.Padding;
        float notchWidth = MathF.Truncate(MathF.Max(safeArea.Left, screenSize.X - safeArea.Right) / Canvas.PixelsPerUnit);
        group.Padding = notchWidth == 0 ? originalPadding.Value : originalPadding.Value with { Left = notchWidth, Right = notchWidth };
        LayoutGroup.RebuildNow(Object.Rect);
    }
}
