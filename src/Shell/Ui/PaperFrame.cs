using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Ui;

/// <summary>
/// Aligns and scales its object to match a <see cref="PaperBackground"/> with the same parent, so that children can be positioned relative
/// to the background. Like the background, the object measures 1920 by 1080 units.
/// </summary>
public sealed class PaperFrame : Component
{
    protected override void OnCreated()
    {
        var rect = Object.Rect;
        rect.Anchor(0.5f, 0.5f).SizeDelta = new(Style.W, Style.H);
        if (rect.Parent is not RectTransform parent)
            throw new InvalidOperationException($"{Object.Path} needs a parent with a rectangle.");
        void Fit() => rect.LocalScale = new(new System.Numerics.Vector2(PaperBackground.GetScale(parent.Size)), 1);
        Listen(() => parent.SizeChanged += Fit, () => parent.SizeChanged -= Fit);

        Fit();
    }
}
