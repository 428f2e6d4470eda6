using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Dotted preview of the first part of an arrow's trajectory. It ignores the wind, which players have to judge for themselves.
/// </summary>
/// <param name="dot">Sprite for the dots. They get smaller along the trajectory.</param>
public sealed class DotBar(Sprite dot) : Script
{
    /// <summary>Flight time at the first dot, in the time units of <see cref="ShotTrajectory.GetPositionAt"/>.</summary>
    private const float FirstTime = 0.09f;

    /// <summary>Flight time from one dot to the next, in the time units of <see cref="ShotTrajectory.GetPositionAt"/>.</summary>
    private const float TimeStep = 0.04f;

    /// <summary>Size of the last dot, as a fraction of the first dot's size.</summary>
    private const float LastDotScale = 0.57f;

    /// <summary>Change in opacity per second while the dots fade in or out.</summary>
    private const float FadeRate = 5;

    private readonly List<Image> dots = [];
    private bool isShown;
    private float alpha;

    /// <summary>Shows dots along a trajectory, or fades them out.</summary>
    /// <param name="trajectory">The trajectory to show.</param>
    /// <param name="side">The archer's side.</param>
    /// <param name="count">Number of dots.</param>
    /// <param name="shown">Whether to show the dots. Pass false to fade them out in place.</param>
    public void Draw(ShotTrajectory trajectory, Side side, int count, bool shown)
    {
        isShown = shown;
        if (!shown) return;

        while (dots.Count < count) dots.Add(AddDot());
        var camera = RoundCamera.I.MainCam;

        for (int i = 0; i < dots.Count; i++)
        {
            dots[i].Object.SetActive(i < count);
            if (i >= count) continue;

            var at = trajectory.GetPositionAt(FirstTime + TimeStep * i, side.IsLeft(), wind: 0);
            dots[i].Rect.AnchoredPosition = Canvas.ToLocal(Object.Rect, camera.ToScreen(at.To_XYz(0)).XY());
            dots[i].Rect.SizeDelta = dot.Size * float.Lerp(1, LastDotScale, count > 1 ? i / (count - 1f) : 0);
        }
    }

    public void Clear()
    {
        isShown = false;
        alpha = 0;
        foreach (var image in dots) image.Object.SetActive(false);
    }

    protected override void OnFrame()
    {
        if (alpha == (isShown ? 1 : 0)) return;
        alpha = (alpha + (isShown ? FadeRate : -FadeRate) * Time.Delta).Saturate();
        foreach (var image in dots) image.Alpha = alpha;
    }

    private Image AddDot() => new SceneObject("Dot", Transform).Add(new Image { Sprite = dot, IsPointerTarget = false, Alpha = alpha });
}
