using System.Collections;
using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Progress bar on the loading page during start-up: an arrow that grows, then flies away when the game is ready.</summary>
public sealed class LoadingBar : UIScript
{
    /// <summary>Fraction of the bar that is filled from the beginning. Lower progress values are ignored.</summary>
    private const float MinValue = 0.063f;

    /// <summary>Fraction of the remaining progress that the bar advances every frame.</summary>
    private const float Smoothing = 0.1f;

    /// <summary>Percentage at which the bar jumps to 100% and flies away.</summary>
    private const int FinishPercent = 98;

    /// <summary>Left edge, vertical centre and width of the bar, in canvas units.</summary>
    private const float Left = 560, CentreY = 876, Width = 800;

    private Animator animator = null!;
    private Label textProgress = null!;
    private Routine? smoothingRoutine;
    private float value = MinValue;

    /// <summary>Creates the bar on a loading page.</summary>
    /// <param name="page">The page that the bar is attached to.</param>
    public static LoadingBar Create(Transform page)
    {
        var frame = new SceneObject("LoadingBar", page);
        frame.Add<PaperFrame>();
        return frame.Add<LoadingBar>();
    }

    protected override void OnCreated()
    {
        var slot = new SceneObject("Slot", Transform);
        slot.Rect.Place(Left, CentreY - 20, Width, 40);
        slot.Add(new Painting { Painter = (canvas, size, _) => Draw(canvas, p => LoadingParts.Slot(p, 0, size.Y / 2, size.X)) });

        var arrow = new SceneObject("Arrow", slot.Transform);
        arrow.Rect.Stretch();
        arrow.Add(new Sketch { Overhang = 30, Drawer = (canvas, size) => Draw(canvas, p => LoadingParts.Arrow(p, 0, size.Y / 2, size.X, value)) });

        textProgress = new SceneObject("Percent", Transform).Add(new Label
        {
            Style = new() { Face = Typefaces.Heavy, Size = 28, Color = World.Tone(1), VerticalAlign = VerticalAlign.Middle },
        });
        textProgress.Rect.Place(Left + Width + 36, CentreY - 20, 120, 40);

        BuildAnimator(arrow.Rect);
        Listen(() => EntryPoint.ProgressChanged += OnProgress, () => EntryPoint.ProgressChanged -= OnProgress);
    }

    /// <summary>
    /// Removes the bar together with the loading page, even if it isn't full yet. Later loading pages have no progress bar.
    /// </summary>
    protected override void OnDisabled() => Object.Destroy();

    private void BuildAnimator(RectTransform arrow)
    {
        var group = Object.Add<CanvasGroup>();
        animator = Object.Add(new Animator { Speed = 0 });
        animator.On("Hide", new Clip().Move(arrow, new Vector2(1600, 0), 0.5f, ease: Ease.In).Fade(group, 0, 0.2f, at: 0.2f));
    }

    private void OnProgress(float progress)
    {
        animator.Speed = 1;
        if (progress < MinValue) return;
        StopRoutine(smoothingRoutine);
        smoothingRoutine = StartRoutine(SmoothProgress(progress));
    }

    private IEnumerator SmoothProgress(float target)
    {
        while (Percent < FinishPercent)
        {
            value += (target - value) * Smoothing;
            ShowPercent();
            yield return null;
        }

        EntryPoint.ProgressChanged -= OnProgress;
        value = 1;
        ShowPercent();
        animator.SetTrigger("Hide");
        Object.Destroy(1);
    }

    /// <summary>World that provides the loading page's colours.</summary>
    private static PaperWorld World => UITransitionEffect.I.World;

    private int Percent => (int)MathF.Ceiling(value * 100);

    private void ShowPercent() => textProgress.Text = NumberFormatHelper.Percent(Percent);

    private static void Draw(SKCanvas canvas, Action<Paper> draw)
    {
        using var paper = new Paper(canvas, World);
        draw(paper);
    }
}
