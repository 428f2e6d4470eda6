using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tutorial;

/// <summary>A paper hand that shows the player what to do. The hand taps on an element or drags something across the screen.</summary>
public sealed class TutorialHand : UIScript
{
    /// <summary>Time from one tap to the next, in seconds.</summary>
    private const float Period = 2;

    /// <summary>
    /// How long the finger takes to press down, in seconds. The hand also fades in and out this quickly when it drags something.
    /// </summary>
    private const float Down = 0.08f;

    /// <summary>How long the finger takes to come up again, in seconds.</summary>
    private const float Up = 0.15f;

    /// <summary>How long the hand takes to close or to open, in seconds.</summary>
    private const float Grip = 0.25f;

    /// <summary>How long the hand takes to drag something to its destination, in seconds.</summary>
    private const float MovingTime = 1.1f;

    /// <summary>Pause before the hand repeats a drag, in seconds.</summary>
    private const float Pause = 0.5f;

    /// <summary>
    /// How far the fingertip reaches over the edge of an element, in canvas units. Small, so that the hand doesn't cover the element.
    /// </summary>
    private const float Touch = 8;

    /// <summary>Distance between the fingertip and the right end of a wide element, in canvas units.</summary>
    private const float EndReach = 70;

    /// <summary>
    /// Minimum height of the fingertip above the bottom of the screen, in canvas units. Keeps the finger visible when the hand comes from
    /// below.
    /// </summary>
    private const float Finger = 66;

    /// <summary>Width and height of the area in which the hand is drawn, in canvas units.</summary>
    private const float Size = 2 * GuideHand.High;

    /// <summary>Width and height of the picture that the hand carries, in canvas units.</summary>
    private const float HeldSize = 200;

    private const float Overhang = 40;

    private readonly Painting face;

    /// <summary>Rotation of the hand, in degrees clockwise. 0 points straight up.</summary>
    private float turn = GuideHand.FromBelow;

    private float age;
    private int lift = (int)GuideHand.Rest;
    private bool isClosed;
    private Image? held;

    private TutorialHand(Painting face) => this.face = face;

    /// <summary>Whether the hand is closed, as if it held something.</summary>
    public bool IsClosed => isClosed;

    /// <summary>How far the hand has moved towards the destination of its drag, from 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Creates a hand in front of everything else on a layer.</summary>
    public static TutorialHand Build(RectTransform layer)
    {
        TutorialHand? hand = null;
        var face = new PageMaker(UIManager.I.World).Paper.Paint(
            layer, "Hand", () => (hand!.turn, hand.lift, hand.isClosed),
            static (p, s, now) => GuideHand.Draw(p, new(s.X / 2, s.Y / 2), now.turn, now.lift, now.isClosed), overhang: Overhang);
        face.Rect.Anchor(0, 0).SizeDelta = new(Size);
        return hand = face.Object.Add(new TutorialHand(face));
    }

    /// <summary>
    /// Returns the side from which the hand should point at an element, so that the hand covers neither the element's name nor its tooltip.
    /// The result is one of the rotations in <see cref="GuideHand"/>, such as <see cref="GuideHand.FromBelow"/>.
    /// </summary>
    /// <param name="at">Centre of the element, in canvas units from the layer's bottom left corner.</param>
    /// <param name="width">Width of the layer, in canvas units.</param>
    /// <param name="hasName">Whether the element has its name below it.</param>
    /// <param name="hasTip">Whether the element has a tooltip.</param>
    public static float FindSide(Vector2 at, float width, bool hasName, bool hasTip)
    {
        if (at.Y > GuideHand.High)
        {
            if (!hasName) return GuideHand.FromBelow;
            return at.X > width / 2 ? GuideHand.FromLowerLeft : GuideHand.FromLowerRight;
        }

        if (at.X > width - 2 * GuideHand.High || hasName) return GuideHand.FromLeft;
        return hasTip ? GuideHand.FromBelow : GuideHand.FromAbove;      // a tooltip takes the space above
    }

    /// <summary>Makes the hand tap on an element. Call this every frame.</summary>
    /// <param name="mark">The element, which must be on the same layer as the hand.</param>
    /// <param name="side">The side from which the hand comes: one of the rotations in <see cref="GuideHand"/>.</param>
    public void PointAt(RectTransform mark, float side)
    {
        var touch = mark.AnchoredPosition + FindTouch(side, mark.SizeDelta / 2);
        Point(touch with { Y = Math.Max(touch.Y, Finger) }, side);
    }

    /// <summary>Makes the hand tap on a point. Call this every frame.</summary>
    /// <param name="at">The point, in canvas units from the layer's bottom left corner.</param>
    /// <param name="from">The side from which the hand comes: one of the rotations in <see cref="GuideHand"/>.</param>
    public void Point(Vector2 at, float from = GuideHand.FromBelow)
    {
        turn = from;
        isClosed = false;
        face.Rect.AnchoredPosition = at;

        float time = age % Period;
        float pressure = time < Down ? time / Down : Math.Max(0, 1 - (time - Down) / Up);
        lift = (int)MathF.Round(float.Lerp(GuideHand.Rest, GuideHand.Pressed, pressure));
    }

    /// <summary>Makes the hand drag something from one point to another, again and again. Call this every frame.</summary>
    /// <param name="from">Start of the drag, in canvas units from the layer's bottom left corner.</param>
    /// <param name="to">End of the drag, in the same coordinates.</param>
    public void Pull(Vector2 from, Vector2 to)
    {
        const float cycle = Grip + MovingTime + Grip + Pause;

        float time = age % cycle;
        float moved = Math.Clamp((time - Grip) / MovingTime, 0, 1);
        Progress = moved * moved * (3 - 2 * moved);

        turn = GuideHand.FromBelow;
        isClosed = time > Grip / 2 && time < Grip + MovingTime + Grip / 2;
        lift = (int)(isClosed ? GuideHand.Carrying : GuideHand.Rest);
        face.Alpha = Math.Clamp((cycle - time) / Down, 0, 1) * Math.Clamp(time / Down, 0, 1);
        face.Rect.AnchoredPosition = Vector2.Lerp(from, to, Progress);

        if (held is null) return;
        held.Rect.AnchoredPosition = face.Rect.AnchoredPosition;
        held.Alpha = isClosed ? face.Alpha : 0;
    }

    /// <summary>Gives the hand a picture to carry. Does nothing if the hand already has one.</summary>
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

    /// <summary>Returns the position of the fingertip on an element, relative to the element's centre.</summary>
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
