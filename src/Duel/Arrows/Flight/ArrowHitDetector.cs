using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Finds what an arrow has met on the way that it went in the last step. All colliders lie in the plane of play, so a line is enough, however far in front of
/// each other things are drawn.
/// </summary>
/// <param name="root">The arrow's middle.</param>
/// <param name="tip">Of the arrow.</param>
/// <param name="tail">Of the arrow.</param>
public abstract class ArrowHitDetector(Transform root, Transform tip, Transform tail)
{
    /// <summary>Seconds after the launch in which only the tip counts: the rest is still passing the shooter.</summary>
    private const float ArmingTime = 0.25f;

    private const float PointSize = 0.001f;

    private static readonly int movingMask = new BitMask(GameLayers.Obstacle, GameLayers.BirdAndRT);

    private readonly Collider[] found = new Collider[4], inside = new Collider[4];
    private Vector2 rootBefore, tipBefore, tailBefore;
    private float untilArmed;
    private Hit contact;

    /// <summary>What it has met last.</summary>
    public Hit Contact => contact;

    /// <summary>What lay behind the contact in the same step, nearest first; only for arrows that cut through several things at once.</summary>
    public IReadOnlyList<Hit> ExtraContacts { get; protected set; } = [];

    /// <summary>What has flown over its tip since the last step. No line from there meets it.</summary>
    protected List<Hit> Swallowed { get; } = [];

    /// <summary>Where the shaft gets caught.</summary>
    protected virtual int RearMask => GameLayers.HitBoxGeometryObstacleBirdShieldHatMask;

    private static Physics Physics => Stage.Current.Physics;

    /// <summary>The way begins here.</summary>
    /// <param name="armNow">Its middle and its end count from the first step.</param>
    public void Prepare(bool armNow)
    {
        untilArmed = armNow ? 0 : ArmingTime;
        Remember();
    }

    /// <summary>Once in each step in which the arrow has moved.</summary>
    public ArrowContact Check()
    {
        untilArmed -= Time.FixedDelta;
        var met = Meet();
        Remember();
        return met;
    }

    /// <param name="from">Where the tip was.</param>
    /// <param name="to">Where it is.</param>
    /// <param name="met">What it has run into.</param>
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
            if (!inside.Contains(found[i])) Swallowed.Add(new(found[i], tipBefore, Vector2.Normalize(rootBefore - tipBefore), 0));
    }

    private void Remember()
    {
        (rootBefore, tipBefore, tailBefore) = (root.Position.XY(), tip.Position.XY(), tail.Position.XY());
        Array.Clear(inside);
        FindRound(tipBefore, inside);
    }

    private static int FindRound(Vector2 point, Collider[] into) => Physics.OverlapCircle(point, PointSize, movingMask, into);
}
