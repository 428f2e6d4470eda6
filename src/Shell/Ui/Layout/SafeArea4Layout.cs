using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Keeps what a layout group arranges clear of a notch at the side: a list goes on under it, its ends don't.</summary>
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
