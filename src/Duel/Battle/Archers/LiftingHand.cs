using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// A paper hand that reaches down from the sky and grips a fallen archer by the tip of the head. <see cref="Release"/> sends it back up.
/// </summary>
internal sealed class LiftingHand : PaperDrawable
{
    /// <summary>Seconds the hand takes to reach the archer.</summary>
    public const float ReachTime = 0.5f;

    /// <summary>Seconds the hand takes to leave after letting go.</summary>
    private const float LeaveTime = 0.6f;

    /// <summary>Height above the archer from which the hand comes, in world units.</summary>
    private const float Above = 8;

    /// <summary>Clockwise rotation of the hand, in degrees. At 0, the fingers point straight up.</summary>
    private const float Turn = 188;

    private const float Size = 0.75f;

    /// <summary>Distance from the centre of the archer's head to the point that the hand grips, in world units.</summary>
    private const float Tip = 0.8f * Wispling.WorldHead;

    private static readonly object pictures = new();
    private static readonly SKRect area = new(-90, -150, 90, 50);

    private readonly Transform head;
    private readonly Team team;
    private Vector2 grip;
    private float age;

    /// <summary>The <see cref="age"/> at which the hand lets go.</summary>
    private float freeSince = float.PositiveInfinity;

    private LiftingHand(Transform head, Team team) => (this.head, this.team, SortingOrder) = (head, team, 1);

    private bool IsFree => age >= freeSince;

    public static LiftingHand ReachFor(Archer archer)
    {
        var hand = new LiftingHand(archer.Body.Stuff.Head, archer.Team);
        new SceneObject("Hand").Add(hand);
        return hand;
    }

    public void Release()
    {
        freeSince = age;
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
        bool isClosed = age >= ReachTime && !IsFree;
        paper.Canvas.Scale(Size);
        PictureCache.Draw(paper.Canvas, pictures, (isClosed, team, paper.World.Name), area, fullScale: 1, canvas =>
        {
            using var still = new Paper(canvas, paper.World);
            GuideHand.Draw(still, default, Turn, GuideHand.Pressed, isClosed, team);
        });
    }

    private void Place()
    {
        if (!IsFree) grip = head.ToWorld(new(0, Tip, 0)).XY();
        float above = IsFree ? Ease.In((age - freeSince) / LeaveTime) : 1 - Ease.Out((age / ReachTime).Saturate());
        Transform.Position = (grip + new Vector2(0, above * Above)).To_XYz(0);
    }
}
