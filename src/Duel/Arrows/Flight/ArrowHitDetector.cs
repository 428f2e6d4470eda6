using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Detects what an arrow has hit since the previous fixed step. All colliders lie in the same plane, so a simple line cast finds them
/// regardless of their drawing depth.
/// </summary>
/// <param name="root">Centre of the arrow.</param>
/// <param name="tip">Tip of the arrow.</param>
/// <param name="tail">Rear end of the shaft.</param>
public abstract class ArrowHitDetector(Transform root, Transform tip, Transform tail)
{
    /// <summary>
    /// How long only the tip can hit things after the launch, in seconds. During this time, the shaft is still passing the shooter.
    /// </summary>
    private const float ArmingTime = 0.25f;

    /// <summary>Radius of the overlap circle used to find the colliders at a point, in world units.</summary>
    private const float PointRadius = 0.001f;

    /// <summary>Layer mask of moving objects, which can run into the arrow's tip.</summary>
    private static readonly int movingMask = new BitMask(GameLayers.Obstacle, GameLayers.BirdAndRT);

    private readonly Collider[] foundColliders = new Collider[4];

    /// <summary>Moving colliders that already overlapped the tip at the end of the previous check.</summary>
    private readonly Collider[] collidersAtTip = new Collider[4];
    private Vector2 lastRootPosition, lastTipPosition, lastTailPosition;
    private float armingTimeLeft;
    private Hit contact;

    /// <summary>The hit or touch found by the most recent <see cref="Check"/>.</summary>
    public Hit Contact => contact;

    /// <summary>
    /// Additional targets in the tip's path in the same fixed step, nearest first. The tip only hits them if the arrow flies on after the
    /// previous hit.
    /// </summary>
    public IReadOnlyList<Hit> ExtraContacts { get; protected set; } = [];

    /// <summary>
    /// Hits on objects that have moved over the tip since the previous check. A line cast from the tip would miss these objects, because it
    /// starts inside them.
    /// </summary>
    protected List<Hit> OverlappingHits { get; } = [];

    /// <summary>Layer mask of the objects that the centre and the tail of the arrow can hit.</summary>
    protected virtual int RearMask => GameLayers.HitBoxGeometryObstacleBirdShieldHatMask;

    private static Physics Physics => Stage.Current.Physics;

    /// <summary>Starts detecting hits at the arrow's current position.</summary>
    /// <param name="armNow">Whether the centre and the tail can hit things immediately. Otherwise, only the tip can at first.</param>
    public void Prepare(bool armNow)
    {
        armingTimeLeft = armNow ? 0 : ArmingTime;
        StorePositions();
    }

    /// <summary>Detects what the arrow has hit since the previous call. Call this in every fixed step that moves the arrow.</summary>
    public ArrowContact Check()
    {
        armingTimeLeft -= Time.FixedDelta;
        var result = FindContact();
        StorePositions();
        return result;
    }

    /// <summary>Returns whether the tip has hit something.</summary>
    /// <param name="from">Previous position of the tip.</param>
    /// <param name="to">Current position of the tip.</param>
    /// <param name="contact">The hit, if there is one.</param>
    protected abstract bool TestTip(Vector2 from, Vector2 to, out Hit contact);

    private ArrowContact FindContact()
    {
        FindOverlappingHits();
        if (TestTip(lastTipPosition, tip.Position.XY(), out contact)) return ArrowContact.Hit;
        if (armingTimeLeft <= 0 && (Cast(lastRootPosition, root) || Cast(lastTailPosition, tail)))
            return ArrowContact.Touch;
        return RoundCamera.I.PlayRect.Contains(root.Position.XY()) ? ArrowContact.None : ArrowContact.Edge;
    }

    private bool Cast(Vector2 from, Transform to) => Physics.LineCast(from, to.Position.XY(), RearMask, out contact);

    private void FindOverlappingHits()
    {
        OverlappingHits.Clear();
        int count = FindCollidersAt(lastTipPosition, foundColliders);
        for (int i = 0; i < count; i++)
        {
            if (!collidersAtTip.Contains(foundColliders[i]))
                OverlappingHits.Add(new(foundColliders[i], lastTipPosition, Vector2.Normalize(lastRootPosition - lastTipPosition), 0));
        }
    }

    private void StorePositions()
    {
        lastRootPosition = root.Position.XY();
        lastTipPosition = tip.Position.XY();
        lastTailPosition = tail.Position.XY();
        Array.Clear(collidersAtTip);
        FindCollidersAt(lastTipPosition, collidersAtTip);
    }

    private static int FindCollidersAt(Vector2 point, Collider[] results) => Physics.OverlapCircle(point, PointRadius, movingMask, results);
}
