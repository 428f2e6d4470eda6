using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The first part of an arrow's way as a row of dots; how many there are is up to the bow. The wind isn't in it: that is for the player to judge.</summary>
/// <param name="dot">Shown larger at the bow and smaller at the end.</param>
public sealed class DotBar(Sprite dot) : Script
{
    /// <summary>Seconds of flight to the first dot, and from one to the next.</summary>
    private const float FirstTime = 0.09f, TimeStep = 0.04f;

    private const float LastSize = 0.57f, FadeRate = 5;

    private readonly List<Image> dots = [];
    private bool isShown;
    private float alpha;

    /// <param name="track">The shot.</param>
    /// <param name="side">Where the archer stands.</param>
    /// <param name="count">Of dots.</param>
    /// <param name="shown">Else they fade.</param>
    public void Draw(ShotTrajectory track, Side side, int count, bool shown)
    {
        isShown = shown;
        if (!shown) return;
        while (dots.Count < count) dots.Add(AddDot());
        var camera = RoundCamera.I.MainCam;
        for (int i = 0; i < dots.Count; i++)
        {
            dots[i].Object.SetActive(i < count);
            if (i >= count) continue;
            var at = track.At(FirstTime + TimeStep * i, side.IsLeft(), wind: 0);
            dots[i].Rect.AnchoredPosition = Canvas.ToLocal(Object.Rect, camera.ToScreen(at.To_XYz(0)).XY());
            dots[i].Rect.SizeDelta = dot.Size * float.Lerp(1, LastSize, count > 1 ? i / (count - 1f) : 0);
        }
    }

    public void Clear()
    {
        (isShown, alpha) = (false, 0);
        foreach (var image in dots) image.Object.SetActive(false);
    }

    protected override void OnFrame()
    {
        if (alpha == (isShown ? 1 : 0)) return;
        alpha = (alpha + (isShown ? FadeRate : -FadeRate) * Time.Delta).Saturate();
        foreach (var image in dots) image.Alpha = alpha;
    }

    private Image AddDot() => new SceneObject("Dot", Transform).Add(new Image { Sprite = dot, IsTarget = false, Alpha = alpha });
}
