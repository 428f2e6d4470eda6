using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tutorial;

/// <summary>Animated paper hand that shows the player what to do, by tapping an element or dragging something across the screen.</summary>
public sealed class TutorialHand : UIScript
{
    /// <summary>Time from one tap to the next, in seconds.</summary>
    private const float TapInterval = 2;

    /// <summary>How long the finger takes to press down, in seconds. Also the fade time of a dragging hand.</summary>
    private const float PressTime = 0.08f;

    /// <summary>How long the finger takes to come up again, in seconds.</summary>
    private const float ReleaseTime = 0.15f;

    /// <summary>How long the hand takes to close or open, in seconds.</summary>
    private const float GripTime = 0.25f;

    /// <summary>How long the hand takes to drag something to its destination, in seconds.</summary>
    private const float MovingTime = 1.1f;

    /// <summary>Pause before the hand repeats a drag, in seconds.</summary>
    private const float PauseTime = 0.5f;

    /// <summary>
    /// How far the fingertip overlaps the edge of the target element, in canvas units. Small, so that the hand doesn't cover the element.
    /// </summary>
    private const float EdgeOverlap = 8;

    /// <summary>Distance between the fingertip and the right edge of a wide element, in canvas units.</summary>
    private const float RightMargin = 70;

    /// <summary>
    /// Minimum distance between the fingertip and the bottom of the screen, in canvas units. Keeps the finger visible when the hand points
    /// up from below.
    /// </summary>
    private const float MinTipHeight = 66;

    /// <summary>Width and height of the hand's drawing area, in canvas units.</summary>
    private const float Size = 2 * GuideHand.Height;

    /// <summary>Width and height of the sprite that the hand carries, in canvas units.</summary>
    private const float SpriteSize = 200;

    private const float Overhang = 40;

    private readonly Painting painting;

    /// <summary>Rotation of the hand, in degrees clockwise. 0 points straight up.</summary>
    private float turn = GuideHand.FromBelow;

    private float age;
    private int lift = (int)GuideHand.RestLift;
    private bool isClosed;
    private Image? carriedImage;

    private TutorialHand(Painting painting) => this.painting = painting;

    /// <summary>Whether the hand is closed, as if holding something.</summary>
    public bool IsClosed => isClosed;

    /// <summary>Progress of the current drag, from 0 (start) to 1 (destination).</summary>
    public float Progress { get; private set; }

    /// <summary>Creates a hand in front of everything else on a layer.</summary>
    public static TutorialHand Build(RectTransform layer)
    {
        TutorialHand? hand = null;
        var painting = new PageMaker(UIManager.I.World).Paper.Paint(
            layer, "Hand", () => (hand!.turn, hand.lift, hand.isClosed),
            static (p, s, now) => GuideHand.Draw(p, new(s.X / 2, s.Y / 2), now.turn, now.lift, now.isClosed), overhang: Overhang);
        painting.Rect.Anchor(0, 0).SizeDelta = new(Size);
        return hand = painting.Object.Add(new TutorialHand(painting));
    }

    /// <summary>
    /// Returns the rotation at which the hand can point at an element without covering its name or tooltip. The result is one of the
    /// rotations in <see cref="GuideHand"/>, such as <see cref="GuideHand.FromBelow"/>.
    /// </summary>
    /// <param name="at">Centre of the element, in canvas units from the layer's bottom left corner.</param>
    /// <param name="width">Width of the layer, in canvas units.</param>
    /// <param name="hasName">Whether the element has a name below it.</param>
    /// <param name="hasTip">Whether the element has a tooltip.</param>
    public static float FindSide(Vector2 at, float width, bool hasName, bool hasTip)
    {
        if (at.Y > GuideHand.Height)
        {
            if (!hasName) return GuideHand.FromBelow;
            return at.X > width / 2 ? GuideHand.FromBottomLeft : GuideHand.FromBottomRight;
        }

        if (at.X > width - 2 * GuideHand.Height || hasName) return GuideHand.FromLeft;
        return hasTip ? GuideHand.FromBelow : GuideHand.FromAbove; // a tooltip takes the space above
    }

    /// <summary>Animates the hand tapping an element. Call this every frame.</summary>
    /// <param name="element">Element to tap, which must be on the same layer as the hand.</param>
    /// <param name="side">Direction from which the hand comes, as one of the rotations in <see cref="GuideHand"/>.</param>
    public void TapElement(RectTransform element, float side)
    {
        var touch = element.AnchoredPosition + GetTipOffset(side, element.SizeDelta / 2);
        TapAt(touch with { Y = Math.Max(touch.Y, MinTipHeight) }, side);
    }

    /// <summary>Animates the hand tapping a point on the screen. Call this every frame.</summary>
    /// <param name="position">Point to tap, in canvas units from the layer's bottom left corner.</param>
    /// <param name="side">Direction from which the hand comes, as one of the rotations in <see cref="GuideHand"/>.</param>
    public void TapAt(Vector2 position, float side = GuideHand.FromBelow)
    {
        turn = side;
        isClosed = false;
        painting.Rect.AnchoredPosition = position;

        float time = age % TapInterval;
        float pressure = time < PressTime ? time / PressTime : Math.Max(0, 1 - (time - PressTime) / ReleaseTime);
        lift = (int)MathF.Round(float.Lerp(GuideHand.RestLift, GuideHand.PressedLift, pressure));
    }

    /// <summary>Animates the hand repeatedly dragging something from one point to another. Call this every frame.</summary>
    /// <param name="from">Start of the drag, in canvas units from the layer's bottom left corner.</param>
    /// <param name="to">End of the drag, in the same coordinates.</param>
    public void Drag(Vector2 from, Vector2 to)
    {
        const float cycle = GripTime + MovingTime + GripTime + PauseTime;

        float time = age % cycle;
        float moved = Math.Clamp((time - GripTime) / MovingTime, 0, 1);
        Progress = moved * moved * (3 - 2 * moved);

        turn = GuideHand.FromBelow;
        isClosed = time > GripTime / 2 && time < GripTime + MovingTime + GripTime / 2;
        lift = (int)(isClosed ? GuideHand.DraggingLift : GuideHand.RestLift);
        painting.Alpha = Math.Clamp((cycle - time) / PressTime, 0, 1) * Math.Clamp(time / PressTime, 0, 1);
        painting.Rect.AnchoredPosition = Vector2.Lerp(from, to, Progress);

        if (carriedImage is null) return;
        carriedImage.Rect.AnchoredPosition = painting.Rect.AnchoredPosition;
        carriedImage.Alpha = isClosed ? painting.Alpha : 0;
    }

    /// <summary>Gives the hand a sprite to carry while dragging. Does nothing if the hand already has one.</summary>
    public void Carry(Sprite sprite)
    {
        if (carriedImage is not null) return;
        carriedImage = new SceneObject("Held", painting.Rect.Parent!).Add(new Image { Sprite = sprite, IsPointerTarget = false });
        carriedImage.Rect.Anchor(0, 0).SizeDelta = new(SpriteSize);
        painting.Transform.BringToFront();
    }

    protected override void OnEnabled() => age = 0;

    protected override void OnFrame() => age += Time.UnscaledDelta;

    protected override void OnDisabled()
    {
        if (carriedImage.IsAlive()) carriedImage.Alpha = 0;
    }

    protected override void OnDestroyed()
    {
        if (carriedImage.IsAlive()) carriedImage.Object.Destroy();
    }

    /// <summary>Returns where the fingertip touches an element, relative to the element's centre.</summary>
    private static Vector2 GetTipOffset(float side, Vector2 halfSize)
    {
        float tipX = Math.Max(0.3f * halfSize.X, halfSize.X - RightMargin);
        return side switch
        {
            GuideHand.FromBelow => new(tipX, EdgeOverlap - halfSize.Y),
            GuideHand.FromAbove => new(tipX, halfSize.Y - EdgeOverlap),
            GuideHand.FromLeft => new(EdgeOverlap - halfSize.X, 0),
            _ => new((halfSize.X - EdgeOverlap) * (side == GuideHand.FromBottomLeft ? -1 : 1), EdgeOverlap - halfSize.Y),
        };
    }
}
