using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Detects what an arrow has hit since the previous fixed update. All colliders lie in the same plane, so a simple line test finds them
/// regardless of their drawing depth.
/// </summary>
/// <param name="root">Centre of the arrow.</param>
/// <param name="tip">Tip of the arrow.</param>
/// <param name="tail">End of the arrow's shaft.</param>
public abstract class ArrowHitDetector(Transform root, Transform tip, Transform tail)
{
    /// <summary>Seconds after the launch during which only the tip can hit anything. The shaft is still passing the shooter.</summary>
    private const float ArmingTime = 0.25f;

    /// <summary>Radius of the circle that finds the colliders at a point, in world units.</summary>
    private const float PointSize = 0.001f;

    /// <summary>Layers of the objects that can fly over the arrow's tip.</summary>
    private static readonly int movingMask = new BitMask(GameLayers.Obstacle, GameLayers.BirdAndRT);

    private readonly Collider[] found = new Collider[4];

    /// <summary>Moving colliders that already covered the tip at the end of the last check.</summary>
    private readonly Collider[] inside = new Collider[4];
    private Vector2 rootBefore, tipBefore, tailBefore;
    private float untilArmed;
    private Hit contact;

    /// <summary>The hit or touch found by the last check.</summary>
    public Hit Contact => contact;

    /// <summary>
    /// Further targets that the tip has hit in the same fixed update, nearest first. Only used by arrows that can cut through several
    /// targets at once.
    /// </summary>
    public IReadOnlyList<Hit> ExtraContacts { get; protected set; } = [];

    /// <summary>
    /// Objects that have flown over the tip since the last check. A line cast from the tip would miss them, because it starts inside them.
    /// </summary>
    protected List<Hit> Swallowed { get; } = [];

    /// <summary>Layers that the centre and the tail of the arrow can touch.</summary>
    protected virtual int RearMask => GameLayers.HitBoxGeometryObstacleBirdShieldHatMask;

    private static Physics Physics => Stage.Current.Physics;

    /// <summary>Starts detecting hits at the arrow's current position.</summary>
    /// <param name="armNow">
    /// Whether the centre and the tail can touch things immediately. Otherwise, only the tip can do so at first.
    /// </param>
    public void Prepare(bool armNow)
    {
        untilArmed = armNow ? 0 : ArmingTime;
        Remember();
    }

    /// <summary>Detects what the arrow has hit since the last call. Call this in every fixed update in which the arrow has moved.</summary>
    public ArrowContact Check()
    {
        untilArmed -= Time.FixedDelta;
        var met = Meet();
        Remember();
        return met;
    }

    /// <summary>Returns whether the tip has hit something.</summary>
    /// <param name="from">Previous position of the tip.</param>
    /// <param name="to">Current position of the tip.</param>
    /// <param name="met">The hit, if there is one.</param>
    protected abstract bool TestTip(Vector2 from, Vector2 to, out Hit met);

    private ArrowContact Meet()
    {
        FindSwallowed();
        if (TestTip(tipBefore, tip.Position.XY(), out contact)) return ArrowContact.Hit;
        if (untilArmed <= 0 && (Cast(rootBefore, root) || Cast(tailBefore, tail))) return ArrowContact.Touch;
        return RoundCamera.I.PlayRect.Contains(root.Position.XY()) ? ArrowContact.None : ArrowContact.Edge;
    }

    private bool Cast(Vector2 from, Transform to) => Physics.LineCast(from, to.Position.XY(), RearMask, out contact);

    private void FindSwallowed()
    {
        Swallowed.Clear();
        int count = FindRound(tipBefore, found);
        for (int i = 0; i < count; i++)
        {
            if (!inside.Contains(found[i]))
                Swallowed.Add(new(found[i], tipBefore, Vector2.Normalize(rootBefore - tipBefore), 0));
        }
    }

    private void Remember()
    {
        rootBefore = root.Position.XY();
        tipBefore = tip.Position.XY();
        tailBefore = tail.Position.XY();
        Array.Clear(inside);
        FindRound(tipBefore, inside);
    }

    private static int FindRound(Vector2 point, Collider[] into) => Physics.OverlapCircle(point, PointSize, movingMask, into);
}
