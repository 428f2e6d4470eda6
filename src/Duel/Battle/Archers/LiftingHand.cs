using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>A paper hand out of the sky: it reaches down for an archer who has fallen, takes him by the tip of his head, and goes up again without him.</summary>
internal sealed class LiftingHand : PaperDrawable
{
    /// <summary>Seconds until it has him.</summary>
    public const float ReachTime = 0.5f;

    private const float LeaveTime = 0.6f, Above = 8, Turn = 188, Size = 0.75f, Tip = 0.8f * Wispling.WorldHead;

    private static readonly object pictures = new();
    private static readonly SKRect area = new(-90, -150, 90, 50);

    private readonly Transform head;
    private readonly Team team;
    private Vector2 grip;
    private float age, freeSince = float.PositiveInfinity;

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
