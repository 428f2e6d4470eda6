using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>A loading icon that shows an archer's head hopping up and down. Hidden until <see cref="ShowOrHide"/> is called.</summary>
public sealed class LoadingIcon : UIScript
{
    public const float Size = 120;

    private const string ShowTrigger = "Show", HideTrigger = "Hide", HideNowTrigger = "HideNow";

    /// <summary>
    /// Time after which the hopping starts over, in seconds. Without this, the movement would no longer be smooth after days, because a float
    /// can't hold such large values precisely.
    /// </summary>
    private const double MovementPeriod = 100 * Math.Tau;

    private Animator animator = null!;

    /// <summary>Visual theme that provides the icon's colours.</summary>
    public PaperWorld World { get; set; } = PaperWorld.Camp;

    public static LoadingIcon Create(RectTransform parent)
    {
        var iconObject = new SceneObject("Loading", parent);
        iconObject.Rect.SizeDelta = new(Size);
        return iconObject.Add<LoadingIcon>(icon =>
        {
            iconObject.Add(new Sketch { Drawer = icon.Draw });
            icon.Animate(iconObject);
        });
    }

    public void ShowOrHide(bool show) => animator.SetTrigger(show ? ShowTrigger : HideTrigger);

    public void HideNow() => animator.SetTrigger(HideNowTrigger);

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, World);
        Curtain.DrawLoadingIcon(paper, new(size.X / 2, size.Y / 2), (float)(Time.UnscaledNow % MovementPeriod));
    }

    private void Animate(SceneObject iconObject)
    {
        var group = iconObject.Add<CanvasGroup>(g => g.Alpha = 0);
        animator = iconObject.Add<Animator>()
            .On(ShowTrigger, new Clip().Fade(group, 1, 0.15f).Scale(iconObject.Transform, 1, 0.25f, from: 0.6f))
            .On(HideTrigger, new Clip().Fade(group, 0, 0.15f).Scale(iconObject.Transform, 0.6f, 0.15f))
            .On(HideNowTrigger, new Clip().Fade(group, 0, 0));
    }
}
