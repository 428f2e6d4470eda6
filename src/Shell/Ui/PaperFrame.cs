using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Ui;

/// <summary>Keeps its rectangle at 1920 x 1080, and as large as a <see cref="PaperBackground"/> that fills the same parent shows its drawing.</summary>
public sealed class PaperFrame : Component
{
    protected override void OnCreated()
    {
        var rect = Object.Rect;
        rect.Anchor(0.5f, 0.5f).SizeDelta = new(Style.W, Style.H);
        if (rect.Parent is not RectTransform parent) throw new InvalidOperationException($"{Object.Path} has to stand on a canvas.");
        void Fit() => rect.LocalScale = new(new System.Numerics.Vector2(PaperBackground.ScaleIn(parent.Size)), 1);
        Listen(() => parent.SizeChanged += Fit, () => parent.SizeChanged -= Fit);
        Fit();
    }
}
