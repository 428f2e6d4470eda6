using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// A paper hand that reaches down from the sky and lifts a fallen archer by the pointed tip of their head. <see cref="Release"/> sends the
/// hand back up.
/// </summary>
internal sealed class LiftingHand : PaperDrawable
{
    /// <summary>Seconds the hand takes to reach the archer.</summary>
    public const float ReachTime = 0.5f;

    /// <summary>Seconds the hand takes to leave the screen after letting go.</summary>
    private const float LeaveTime = 0.6f;

    /// <summary>Height above the archer at which the hand starts and ends its movement, in world units.</summary>
    private const float EntryHeight = 8;

    /// <summary>Clockwise rotation of the hand, in degrees. At 0, the fingers point straight up.</summary>
    private const float RotationDegrees = 188;

    private const float DrawingScale = 0.75f;

    /// <summary>Distance from the centre of the archer's head to the point that the hand grips, in world units.</summary>
    private const float GripOffset = 0.8f * Wispling.WorldHeadHeight;

    private static readonly object cacheOwner = new();
    private static readonly SKRect drawingBounds = new(-90, -150, 90, 50);

    private readonly Transform head;
    private readonly Team team;
    private Vector2 gripPosition;
    private float age;

    /// <summary>Value of <see cref="age"/> at which the hand lets go.</summary>
    private float releaseAge = float.PositiveInfinity;

    private LiftingHand(Transform head, Team team) => (this.head, this.team, SortingOrder) = (head, team, 1);

    private bool HasLetGo => age >= releaseAge;

    public static LiftingHand ReachFor(Archer archer)
    {
        var hand = new LiftingHand(archer.Body.Stuff.Head, archer.Team);
        new SceneObject("Hand").Add(hand);
        return hand;
    }

    public void Release()
    {
        releaseAge = age;
        Object.Destroy(LeaveTime);
    }

    protected override void OnCreated() => Place();

    protected override void OnLateFrame()
    {
        age += Time.Delta;
        Place();
    }

    protected override void Draw(Paper paper)
    {
        bool isClosed = age >= ReachTime && !HasLetGo;
        paper.Canvas.Scale(DrawingScale);
        PictureCache.Draw(paper.Canvas, cacheOwner, (isClosed, team, paper.World.Name), drawingBounds, fullScale: 1, canvas =>
        {
            using var still = new Paper(canvas, paper.World);
            GuideHand.Draw(still, default, RotationDegrees, GuideHand.PressedLift, isClosed, team);
        });
    }

    private void Place()
    {
        if (!HasLetGo) gripPosition = head.ToWorld(new(0, GripOffset, 0)).XY();
        float heightFraction = HasLetGo ? Ease.In((age - releaseAge) / LeaveTime) : 1 - Ease.Out((age / ReachTime).Saturate());
        Transform.Position = (gripPosition + new Vector2(0, heightFraction * EntryHeight)).To_XYz(0);
    }
}
