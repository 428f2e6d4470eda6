using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tutorial;

/// <summary>The paper hand that shows what to do: it taps where its fingertip lies, or carries something along a way.</summary>
public sealed class TutorialHand : UIScript
{
    /// <summary>Seconds: a tap every so often; how long a tap goes down and comes up; to close or open; along a way; and until it begins again.</summary>
    private const float Period = 2, Down = 0.08f, Up = 0.15f, Grip = 0.25f, MovingTime = 1.1f, Pause = 0.5f;

    /// <summary>It doesn't cover what it points at: its fingertip comes so far over the edge, and near the end of what is wide.</summary>
    private const float Touch = 8, EndReach = 70;

    /// <summary>Of a hand that reaches in over the lower edge of the window, so much is seen at least.</summary>
    private const float Finger = 66;

    private const float Size = 2 * GuideHand.High, HeldSize = 200, Overhang = 40;

    private readonly Painting face;
    private float turn = GuideHand.FromBelow, age;
    private int lift = (int)GuideHand.Rest;
    private bool isClosed;
    private Image? held;

    private TutorialHand(Painting face) => this.face = face;

    /// <summary>It holds something.</summary>
    public bool IsClosed => isClosed;

    /// <summary>How far it has carried what it holds, 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <param name="layer">On which it lies, in front of all that is there.</param>
    public static TutorialHand Build(RectTransform layer)
    {
        TutorialHand? hand = null;
        var face = new PageMaker(UIManager.I.World).Paper.Paint(
            layer, "Hand", () => (hand!.turn, hand.lift, hand.isClosed), static (p, s, now) => GuideHand.Draw(p, new(s.X / 2, s.Y / 2), now.turn, now.lift, now.isClosed), overhang: Overhang);
        face.Rect.Anchor(0, 0).SizeDelta = new(Size);
        return hand = face.Object.Add(new TutorialHand(face));
    }

    /// <summary>From where it has room.</summary>
    /// <param name="at">What it points at, on a layer so wide.</param>
    /// <param name="hasName">A name stands below that.</param>
    /// <param name="hasTip">A tip explains it.</param>
    public static float FindSide(Vector2 at, float width, bool hasName, bool hasTip)
    {
        if (at.Y > GuideHand.High) return !hasName ? GuideHand.FromBelow : at.X > width / 2 ? GuideHand.FromLowerLeft : GuideHand.FromLowerRight;
        // Above what has a tip stands that.
        return at.X > width - 2 * GuideHand.High || hasName ? GuideHand.FromLeft : hasTip ? GuideHand.FromBelow : GuideHand.FromAbove;
    }

    /// <summary>It taps on something, from one of its sides.</summary>
    public void PointAt(RectTransform mark, float side)
    {
        var touch = mark.AnchoredPosition + FindTouch(side, mark.SizeDelta / 2);
        Point(touch with { Y = Math.Max(touch.Y, Finger) }, side);
    }

    /// <summary>Its fingertip lies there and taps now and then.</summary>
    /// <param name="at">On its layer, from the lower left corner.</param>
    /// <param name="from">The side it comes from: a turn of <see cref="GuideHand"/>.</param>
    public void Point(Vector2 at, float from = GuideHand.FromBelow)
    {
        (turn, isClosed) = (from, false);
        face.Rect.AnchoredPosition = at;
        float time = age % Period;
        lift = (int)MathF.Round(float.Lerp(GuideHand.Rest, GuideHand.Pressed, time < Down ? time / Down : Math.Max(0, 1 - (time - Down) / Up)));
    }

    /// <summary>It takes something, carries it along a way, lets it go, and begins again.</summary>
    /// <inheritdoc cref="Point"/>
    public void Pull(Vector2 from, Vector2 to)
    {
        float time = age % (Grip + MovingTime + Grip + Pause), moved = Math.Clamp((time - Grip) / MovingTime, 0, 1);
        Progress = moved * moved * (3 - 2 * moved);
        turn = GuideHand.FromBelow;
        isClosed = time > Grip / 2 && time < Grip + MovingTime + Grip / 2;
        lift = (int)(isClosed ? GuideHand.Carrying : GuideHand.Rest);
        face.Alpha = Math.Clamp((Grip + MovingTime + Grip + Pause - time) / Down, 0, 1) * Math.Clamp(time / Down, 0, 1);
        face.Rect.AnchoredPosition = Vector2.Lerp(from, to, Progress);
        if (held is null) return;
        held.Rect.AnchoredPosition = face.Rect.AnchoredPosition;
        held.Alpha = isClosed ? face.Alpha : 0;
    }

    /// <summary>What it shall carry, unless that can be seen already.</summary>
    public void Hold(Sprite thing)
    {
        if (held is not null) return;
        held = new SceneObject("Held", face.Rect.Parent!).Add(new Image { Sprite = thing, IsTarget = false });
        held.Rect.Anchor(0, 0).SizeDelta = new(HeldSize);
        face.Transform.BringToFront();
    }

    protected override void OnEnabled() => age = 0;

    protected override void OnFrame() => age += Time.UnscaledDelta;

    protected override void OnDisabled()
    {
        if (held.IsAlive()) held.Alpha = 0;
    }

    protected override void OnDestroyed()
    {
        if (held.IsAlive()) held.Object.Destroy();
    }

    /// <summary>Where the fingertip lies on something, from its middle.</summary>
    private static Vector2 FindTouch(float side, Vector2 half)
    {
        float aside = Math.Max(0.3f * half.X, half.X - EndReach);
        return side switch
        {
            GuideHand.FromBelow => new(aside, Touch - half.Y),
            GuideHand.FromAbove => new(aside, half.Y - Touch),
            GuideHand.FromLeft => new(Touch - half.X, 0),
            _ => new((half.X - Touch) * (side == GuideHand.FromLowerLeft ? -1 : 1), Touch - half.Y),
        };
    }
}
