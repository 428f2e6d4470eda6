using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>
/// Creates animations for panels, pages and tooltips. To look like paper, they slide and turn but never stretch, and they fade only
/// briefly.
/// </summary>
public static class PaperMotion
{
    private const float SlideSeconds = 0.25f;
    private const float TurnSeconds = 0.15f;
    private const float FadeSeconds = 0.15f;

    /// <summary>Distance by which a panel slides up as it appears, in canvas units.</summary>
    private const float SlideDistance = 24;

    /// <summary>Angle by which a tooltip turns as it appears, in degrees.</summary>
    private const float TipAngle = 12;

    private const float ShakeSeconds = 0.35f;

    /// <summary>Maximum angle of a shaking element, in degrees.</summary>
    private const float MaxShakeAngle = 1.6f;

    /// <summary>Number of back-and-forth swings in a shake.</summary>
    private const float ShakeCount = 3;

    /// <summary>Minimum width of an element that is turned edge-on, as a fraction of its full width.</summary>
    private const float MinWidthFactor = 0.06f;

    /// <summary>Adds an animator that slides a panel up to its current position as it appears, and down again as it disappears.</summary>
    /// <param name="panel">The panel, at the position where it will be shown.</param>
    /// <param name="show">Name of the trigger that shows the panel.</param>
    /// <param name="hide">Name of the trigger that hides the panel.</param>
    /// <param name="shownState">State of the animator once the panel has appeared.</param>
    /// <param name="hiddenState">State of the animator once the panel has disappeared.</param>
    /// <param name="animatorObject">Object that gets the animator, or null for the panel itself.</param>
    public static Animator Panel(
        RectTransform panel,
        string show = "OpenAnim", string hide = "CloseAnim",
        string shownState = "Shown", string hiddenState = "Hidden",
        SceneObject? animatorObject = null)
    {
        var group = panel.Object.GetOrAdd<CanvasGroup>();
        Vector2 rest = panel.AnchoredPosition, below = rest - new Vector2(0, SlideDistance);
        return (animatorObject ?? panel.Object).Add<Animator>()
            .On(show, new Clip().Move(panel, rest, SlideSeconds, from: below).Fade(group, 1, FadeSeconds, from: 0), shownState)
            .On(hide, new Clip().Move(panel, below, FadeSeconds, ease: Engine.Ease.In).Fade(group, 0, FadeSeconds, ease: Engine.Ease.Linear), hiddenState);
    }

    /// <summary>Adds an animator that fades a full-window page in and out, without moving it.</summary>
    public static Animator Page(RectTransform page, string show = "OpenAnim", string hide = "CloseAnim")
    {
        var group = page.Object.GetOrAdd<CanvasGroup>();
        return page.Object.Add<Animator>()
            .On(show, new Clip().Fade(group, 1, FadeSeconds, from: 0), "Shown")
            .On(hide, new Clip().Fade(group, 0, FadeSeconds, ease: Engine.Ease.Linear), "Hidden");
    }

    /// <summary>
    /// Shows or hides a part of a page with a short fade. The part becomes active or inactive immediately, so the player can use it from the
    /// first frame in which it appears, and no longer while it disappears.
    /// </summary>
    public static void Fade(SceneObject part, bool show) => part.GetOrAdd<CanvasGroup>().SetActive(show, FadeSeconds);

    /// <summary>
    /// Makes an element look rotated about its vertical axis, by scaling its width. The width never drops to zero, so the element stays
    /// visible.
    /// </summary>
    public static void RotateY(RectTransform element, float degrees)
    {
        float widthFactor = MathF.Cos(degrees * MathF.PI / 180);
        element.LocalScale = new(MathF.CopySign(MathF.Max(MinWidthFactor, MathF.Abs(widthFactor)), widthFactor), 1, 1);
    }

    /// <summary>Shakes an element briefly, to show that an action isn't possible.</summary>
    public static void Shake(RectTransform element) => element.Object.Tween(
        0, 1, ShakeSeconds,
        progress => element.LocalAngle = MaxShakeAngle * (1 - progress) * MathF.Sin(progress * ShakeCount * MathF.Tau),
        Engine.Ease.Linear, useRealTime: true);

    /// <summary>
    /// Adds an animator that turns a tooltip about its pivot as it appears and disappears. The pivot should be at the end of the tooltip's
    /// tail.
    /// </summary>
    public static Animator Tip(RectTransform tip, string show = "Show", string hide = "Hide")
    {
        var group = tip.Object.GetOrAdd<CanvasGroup>();
        return tip.Object.Add<Animator>()
            .On(show, new Clip().Turn(tip, 0, TurnSeconds, from: TipAngle).Fade(group, 1, FadeSeconds, from: 0))
            .On(hide, new Clip().Turn(tip, TipAngle, TurnSeconds, ease: Engine.Ease.In).Fade(group, 0, FadeSeconds, ease: Engine.Ease.Linear));
    }
}
