using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>How panels and tips come and go. Paper slides and turns; it doesn't stretch, and fades only for a moment.</summary>
public static class PaperMotion
{
    private const float SlideSeconds = 0.25f, TurnSeconds = 0.15f, FadeSeconds = 0.15f, Below = 24, Tilt = 12;
    private const float ShakeSeconds = 0.35f, ShakeTilt = 1.6f, ShakeTurns = 3, Edge = 0.06f;

    /// <summary>A panel comes from a little below the place where it stands now, and goes there again.</summary>
    /// <param name="shown">The animator's state once it has come.</param>
    /// <param name="hidden">The animator's state once it has gone.</param>
    /// <param name="carrier">Gets the animator, if it isn't the panel itself.</param>
    public static Animator Panel(
        RectTransform panel, string show = "OpenAnim", string hide = "CloseAnim", string shown = "Shown", string hidden = "Hidden", SceneObject? carrier = null)
    {
        var group = panel.Object.GetOrAdd<CanvasGroup>();
        Vector2 rest = panel.AnchoredPosition, below = rest - new Vector2(0, Below);
        return (carrier ?? panel.Object).Add<Animator>()
            .On(show, new Clip().Move(panel, rest, SlideSeconds, from: below).Fade(group, 1, FadeSeconds, from: 0), shown)
            .On(hide, new Clip().Move(panel, below, FadeSeconds, ease: Engine.Ease.In).Fade(group, 0, FadeSeconds, ease: Engine.Ease.Linear), hidden);
    }

    /// <summary>What covers the whole window stays in its place.</summary>
    public static Animator Page(RectTransform page, string show = "OpenAnim", string hide = "CloseAnim")
    {
        var group = page.Object.GetOrAdd<CanvasGroup>();
        return page.Object.Add<Animator>()
            .On(show, new Clip().Fade(group, 1, FadeSeconds, from: 0), "Shown")
            .On(hide, new Clip().Fade(group, 0, FadeSeconds, ease: Engine.Ease.Linear), "Hidden");
    }

    /// <summary>Turns it about its upright middle, never so far that only its edge is seen.</summary>
    public static void TurnAside(RectTransform what, float degrees)
    {
        float wide = MathF.Cos(degrees * MathF.PI / 180);
        what.LocalScale = new(MathF.CopySign(MathF.Max(Edge, MathF.Abs(wide)), wide), 1, 1);
    }

    /// <summary>No, not that: it turns to and fro for a moment.</summary>
    public static void Shake(RectTransform what) => what.Object.Tween(
        0, 1, ShakeSeconds, way => what.LocalAngle = ShakeTilt * (1 - way) * MathF.Sin(way * ShakeTurns * MathF.Tau), Engine.Ease.Linear, real: true);

    /// <summary>A tip turns about its pivot, which stands at the end of its tail.</summary>
    public static Animator Tip(RectTransform tip, string show = "Show", string hide = "Hide")
    {
        var group = tip.Object.GetOrAdd<CanvasGroup>();
        return tip.Object.Add<Animator>()
            .On(show, new Clip().Turn(tip, 0, TurnSeconds, from: Tilt).Fade(group, 1, FadeSeconds, from: 0))
            .On(hide, new Clip().Turn(tip, Tilt, TurnSeconds, ease: Engine.Ease.In).Fade(group, 0, FadeSeconds, ease: Engine.Ease.Linear));
    }
}
