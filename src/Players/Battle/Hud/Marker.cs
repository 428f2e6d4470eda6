using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Off-screen indicator: a marker at the edge of the screen that points to an object outside the view. Destroyed along with the object.
/// </summary>
public sealed class Marker(PaperControls make) : Script
{
    /// <summary>
    /// Distance from the object to the edge of the view at which the marker starts to grow, in world units. The marker doubles in size by
    /// the time the object reaches the edge.
    /// </summary>
    private const float GrowthRange = 10;

    private const float Size = 56, EdgeMargin = 10;

    private Transform? target;
    private Painting icon = null!;
    private bool pointsRight;

    public void Init(Transform target) => this.target = target;

    protected override void OnCreated()
    {
        Object.Rect.SizeDelta = new(Size);
        icon = make.Paint(Object.Rect, "Sign", () => pointsRight, Paint, overhang: 20);
        icon.Rect.Stretch();
        icon.Enabled = false;
    }

    protected override void OnLateFrame()
    {
        if (target is null) return;
        if (target.Object.IsDestroyed)
        {
            Object.Destroy();
            return;
        }

        var view = RoundCamera.I.ViewBounds;
        float x = target.Position.X;
        icon.Enabled = x < view.Left || x > view.Right;
        if (!icon.Enabled) return;

        pointsRight = x > view.Right;
        float distance = pointsRight ? x - view.Right : view.Left - x;

        Object.Rect.LocalScale = new(new Vector2((2 - distance / GrowthRange).Clamp(1, 2)), 1);
        UpdatePosition((RectTransform)Transform.Parent!);
    }

    private void UpdatePosition(RectTransform bar)
    {
        var at = Canvas.ToLocal(bar, RoundCamera.I.MainCam.ToScreen(target!.Position).XY());
        float side = pointsRight ? 1 : 0;
        Object.Rect.Pivot = new(side, 0.5f);
        Object.Rect.Anchor(side, 0.5f).AnchoredPosition = new(pointsRight ? -EdgeMargin : EdgeMargin, at.Y.Clamp(bar.Rect.Bottom + Size, bar.Rect.Top - Size));
    }

    private static void Paint(Paper p, Vector2 size, bool pointsRight)
    {
        CardParts.Card(p, Shape.Disc(new(size.X / 2, size.Y / 2), size.X / 2), p.World.Tone(3.4f));
        Icons.DrawFlat(p, pointsRight ? Icon.Next : Icon.Back, new(size.X / 2, size.Y / 2), size.X * 0.24f, p.Ink);
    }
}
