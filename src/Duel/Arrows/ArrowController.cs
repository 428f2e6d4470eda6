using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Controls an arrow from its creation to the end of its flight. In online battles, only the authoritative client detects hits. The other
/// client simulates the same flight and receives a message about how it ends. This component is then removed, but the arrow may remain
/// stuck in its target or lying on the ground.
/// </summary>
[StepOrder(-50)]
public sealed class ArrowController : Script, INetworkIdentified, IDebugLogger
{
    private const string FlightSound = "ArrowFlight";

    /// <summary>Maximum distance by which an arrow is pushed back out of an object before it bounces off, in world units.</summary>
    private const float MaxCorrection = 0.35f;

    /// <summary>Fraction of its speed that an arrow keeps when it bounces off an object.</summary>
    private const float SpeedKept = 0.3f;

    /// <summary>
    /// Distance beyond the level bounds at which an arrow counts as lost, in world units. A fallback for the client that doesn't detect
    /// hits, in case it never receives the message about the end of the flight.
    /// </summary>
    private const float LostDistance = 40;

    /// <summary>Maximum time by which an arrow's flight can lag behind on the opponent's client, in seconds.</summary>
    private const float MaxLag = 0.5f;

    /// <summary>How precisely to calculate when an arrow leaves the level, in seconds of flight.</summary>
    private const float ExitPrecision = 0.001f;

    /// <summary>
    /// How far before and after its current position the opponent's client searches for a surface that an arrow's shaft has touched, in
    /// seconds of flight.
    /// </summary>
    private const float TouchSearchTime = 0.08f;

    private ArrowHitDetector? detector;
    private IPenetrable? penetrable;
    private float launchTime;
    private bool isFlying;

    /// <summary>
    /// Point and normal of the hard surface that the arrow has hit in the current fixed step, or null. The opponent's client is only told
    /// about hits with the tip.
    /// </summary>
    private (Vector2 Point, Vector2 Normal)? impact;

    /// <summary>Raised when the flight ends for any reason.</summary>
    public event Action<ArrowController>? Finished;

    /// <summary>Raised when the tip hits something, before the hit is applied. Only raised on the authoritative client.</summary>
    public event Action<HitInfo>? Hit;

    /// <summary>
    /// Raised when the shaft touches an object, or when the tip hits it too slowly to pierce it. Only raised on the authoritative client.
    /// </summary>
    public event Action<HitInfo>? Glance;

    public event Action? OutOfBounds;

    /// <summary>Network ID, identical on both clients. 0 until the arrow is launched.</summary>
    public uint Id { get; set; }

    /// <summary>The archer who shot the arrow, or is about to shoot it.</summary>
    public Archer Owner { get; private set; } = null!;

    public ArrowFlight Flight { get; private set; } = null!;

    public Arrowhead Arrowhead { get; private set; } = null!;

    public CloudArrowLevel ArrowLevel { get; private set; } = null!;

    public ArrowheadType ArrowType => ArrowLevel.ArrowType;

    /// <summary>Whether the arrow does the same damage to all body parts.</summary>
    public bool IsIgnoreParts => ArrowLevel.IsIgnoreParts;

    /// <summary>Whether the arrow is shot to the right. Doesn't change if the arrow is redirected in flight.</summary>
    public bool IsTowardRight => Flight.IsTowardRight;

    public Transform Tip => Transform.Find("Spike")!;

    /// <summary>Component that draws the arrow, or null if it has already been destroyed with the arrow.</summary>
    private ArrowView? View => Get<ArrowView>();

    private static CameraBehavior Camera => RoundCamera.I.Behavior;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public Aero GetAero() => Flight.GetAero();

    public Vector2 GetPosition2D() => Transform.Position.XY();

    public Quaternion GetRotation() => Transform.Rotation;

    /// <summary>Returns the transform at the rear end of the shaft.</summary>
    public Transform GetBack() => Transform.Find("Back")!;

    /// <summary>Returns the speed at the most recent launch or change of direction, in the same unit as <see cref="GetSpeed"/>.</summary>
    public float GetLaunchSpeed() => Flight.GetLaunchSpeed();

    /// <summary>Returns the current speed. Multiply by <see cref="MathUtils.TrajectoryTimeScale"/> to get world units per second.</summary>
    public float GetSpeed() => Flight.GetSpeed();

    /// <summary>Returns the current velocity, in the same unit as <see cref="GetSpeed"/>.</summary>
    public Vector2 GetVelocity() => Flight.GetVelocity();

    /// <summary>Initialises a new arrow. Call this before anything else.</summary>
    public void Setup(BowParams bow, ArrowheadParams arrowheadParams, CloudArrowLevel level, Archer owner)
    {
        ArrowLevel = level;
        Owner = owner;
        Flight = new ArrowFlight(arrowheadParams.AeroShift, Transform, level.MinThrustLength, owner.OpponentSide == Side.Right);
        Arrowhead = Arrowhead.Create(level.ArrowType, this, bow.Damage, arrowheadParams);
    }

    /// <summary>Starts the flight from the current position.</summary>
    /// <param name="angle">Launch angle, in radians.</param>
    /// <param name="speed">Launch speed, in the same unit as <see cref="GetSpeed"/>.</param>
    /// <param name="withSound">Whether to play the flight sound.</param>
    /// <param name="isUnderway">
    /// Whether this arrow continues another arrow's flight, for example after a cluster arrow has split.
    /// </param>
    public void Launch(float angle, float speed, bool withSound, bool isUnderway = false)
    {
        if (withSound) PlayFlightSound();
        StartFlight(angle, speed, isUnderway);
        detector = null;
        if (RoundController.I.IsMaster) EnsureHitDetector();
        Arrowhead.OnLaunch();

        MissileCounter.I.Register(this);
        ActorsCounter.I.Add(this);
        penetrable = null;
        isFlying = true;
        Object.Add<FixedStepInterpolation>();
        View?.Fly(Flight);
    }

    public void PlayFlightSound() => SoundManager.PlayOwnedSound(this, FlightSound, restart: true, position: Transform.Position);

    /// <summary>Fades out the flight sound.</summary>
    /// <param name="speed">Volume decrease per second, where 1 is full volume.</param>
    public void FadeFlightSound(float speed) => SoundManager.FadeOutOwnedSound(this, FlightSound, speed);

    /// <summary>Redirects the arrow in flight.</summary>
    /// <param name="angle">New flight angle, in radians.</param>
    /// <param name="speed">New speed, in the same unit as <see cref="GetSpeed"/>.</param>
    public void Relaunch(float angle, float speed)
    {
        View?.RememberPath();
        StartFlight(angle, speed, isUnderway: true);
    }

    /// <summary>
    /// Starts hit detection if it isn't running yet. Needed when this client becomes the authoritative one during the flight.
    /// </summary>
    public void EnsureHitDetector()
    {
        if (detector is not null) return;
        detector = Arrowhead.CreateDetector(Transform, Tip, GetBack());
        detector.Prepare(armNow: false);
    }

    /// <summary>Sets whether the arrow pushes flies (the insects) out of its way in flight.</summary>
    public void SetSweepFlies(bool on) => Flight.SweepsFlies = on;

    /// <summary>Sets the object that the arrow has skewered and carries along, such as a fly.</summary>
    public void SetPenetrable(IPenetrable value) => penetrable = value;

    /// <summary>Applies an impulse to an arrow that has bounced off and is falling. Has no effect before that.</summary>
    public void AddForce(Vector2 impulse) => Get<Body>()?.AddImpulse(impulse);

    /// <summary>
    /// Applies an anticlockwise angular impulse to an arrow that has bounced off and is falling. Has no effect before that.
    /// </summary>
    public void AddTorque(float impulse) => Get<Body>()?.AddSpinImpulse(impulse);

    /// <summary>Applies the damage and effects of a hit.</summary>
    /// <returns>The damage dealt.</returns>
    public float ApplyHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type == HitSurfaceType.Resistant) impact = ((Vector2)info.Point, (Vector2)info.Normal);
        return Arrowhead.ProcessHit(info, receiver);
    }

    /// <summary>Ends the flight and leaves the arrow stuck in the object it hit.</summary>
    /// <param name="hit">The hit that stopped the arrow.</param>
    /// <param name="notifyPenetrable">Whether an object skewered by the arrow also gets stuck there.</param>
    public void StopOnHit(Hit hit, bool notifyPenetrable)
    {
        if (notifyPenetrable) penetrable?.OnPenetrated(hit);
        Stick();
    }

    /// <summary>Ends the flight after a hit detected by the opponent's client. Otherwise works like <see cref="StopOnHit"/>.</summary>
    /// <param name="target">The object that was hit.</param>
    /// <param name="position">Point of impact.</param>
    /// <param name="notifyPenetrable">Whether an object skewered by the arrow also gets stuck there.</param>
    public void StopAt(Transform target, Vector2 position, bool notifyPenetrable)
    {
        if (notifyPenetrable) penetrable?.ApplyPenetration(target, position);
        Stick();
    }

    /// <summary>
    /// Ends the flight and makes the arrow bounce off and fall to the ground. Does nothing if a laser arrow has already turned into a
    /// spark.
    /// </summary>
    public void Deflect()
    {
        if (!Arrowhead.StopsArrow) return;
        Arrowhead.OnDeflected();
        BounceOff();
        EndFlight();
        Finish(destroyObject: false, immediate: false);
    }

    public void OnOutOfBounds()
    {
        this.LogDebug("ArrowController:: OnOutOfBounds");
        if (LevelController.Exists)
        {
            Transform.Position = FindExit().To_XYz(0);      // also where a vampire arrow's bat starts
            LevelController.I.Background?.OnObjectLost(GetPosition2D());
        }
        EndFlight();
        Finish(destroyObject: true, immediate: true);
        Arrowhead.OnOutOfBounds(Flight.GetDirection(), Flight.GetSpeed());
    }

    public void DestroyInFlight()
    {
        if (Arrowhead.LeavesSplinters)
            VisualParticle.SpawnRotated(PoolController.I.Splinters, Transform.Position, Transform.Rotation);
        EndFlight();
        Finish(destroyObject: true, immediate: false);
    }

    protected override void OnFixedStep()
    {
        bool hasEnded = Id != 0 && !isFlying;
        if (hasEnded) return;                               // this component still exists until the end of the frame
        Arrowhead.OnStep(Time.FixedDelta);
        if (!isFlying || !Flight.Advance(ShotTime - launchTime, Time.FixedDelta)) return;
        impact = null;                                      // the arrow has flown on after the last hit

        if (detector is null || !RoundController.I.IsMaster)
        {
            if (!LevelController.I.Bounds.ExpandedBy(LostDistance).Contains(GetPosition2D())) OnOutOfBounds();
            return;
        }

        switch (detector.Check())
        {
            case ArrowContact.Edge: LeaveBounds(); break;
            case ArrowContact.Touch: HandleGlance(detector.Contact); break;
            case ArrowContact.Hit when Flight.CanPenetrate() || !Arrowhead.StopsArrow: HandleHits(); break;
            case ArrowContact.Hit: HandleGlance(detector.Contact); break;
        }
    }

    /// <summary>Ends the flight properly if the arrow is destroyed in mid-air. Otherwise, the turn would wait for it forever.</summary>
    protected override void OnDestroyed()
    {
        if (!isFlying || !ActorsCounter.Exists) return;
        EndFlight();
        ActorsCounter.I.Remove(this);
        MissileCounter.I.Unregister(Id);
    }

    private void StartFlight(float angle, float speed, bool isUnderway)
    {
        Flight.Launch(angle, speed, isUnderway);
        launchTime = isUnderway ? ShotTime - Time.FixedDelta : ShotTime;
    }

    /// <summary>
    /// Returns where the arrow leaves the level. It may already be behind the edge, or still on its way there on the opponent's client. At
    /// a corner, both clients must agree on which edge it crosses.
    /// </summary>
    private Vector2 FindExit()
    {
        float time = Flight.FlightTime;
        float latest = time + MaxLag;
        while (time < latest && IsInLevel(time)) time += ExitPrecision;
        while (time > 0 && !IsInLevel(time - ExitPrecision)) time -= ExitPrecision;
        return Flight.GetPositionAt(time);

        bool IsInLevel(float flightTime) => LevelController.I.Bounds.Contains(Flight.GetPositionAt(flightTime));
    }

    private void LeaveBounds()
    {
        OutOfBounds.Raise();
        OnOutOfBounds();
        MsgRouter.Send(MsgCodeName.ArrowOnOutOfBounds, Id);
    }

    /// <summary>
    /// Handles the hits of this fixed step until one of them stops the arrow. For example, an arrow can fly through a bonus and hit the wall
    /// behind it in the same step.
    /// </summary>
    private void HandleHits()
    {
        HandleHit(detector!.Contact);
        foreach (var contact in detector.ExtraContacts)
            if (isFlying) HandleHit(contact);
    }

    private void HandleHit(Hit contact)
    {
        if (FindReceiver(contact) is not { } receiver) return;
        var info = CreateHitInfo(contact, receiver);
        Hit.Raise(info);

        float damageDealt = ApplyAndSendHit(info, receiver);
        if (receiver.DestroysArrow) Shatter();
        else if (info.Type == HitSurfaceType.Weak) HandleWeakHit(receiver);
        else if (info.Type == HitSurfaceType.Resistant) HandleResistantHit(contact, receiver, damageDealt);
    }

    /// <summary>Handles contact with the shaft, or with a tip that is too slow to pierce the object.</summary>
    private void HandleGlance(Hit contact)
    {
        if (!Arrowhead.StopsArrow || FindReceiver(contact) is not { } receiver) return;
        Glance.Raise(CreateHitInfo(contact, receiver));
        if (!receiver.StopsArrow || Arrowhead.CutsThrough(contact)) return;

        receiver.OnArrowHit(this);
        impact = (contact.Point, contact.Normal);
        if (receiver.DestroysArrow) Shatter();
        else if (receiver.Surface != HitSurfaceType.Soft) GlanceOff();
    }

    /// <summary>
    /// Handles a hit on a weak target, such as a fly. Depending on its type, the arrow skewers the target, flies on or breaks.
    /// </summary>
    private void HandleWeakHit(IDamageReceiver receiver)
    {
        if (ArrowLevel.IsDestroyable)
        {
            Shatter();
        }
        else if (ArrowLevel.ThrustBehavior != ThrustBehavior.Never)
        {
            penetrable = receiver.Transform.Object.Get<IPenetrable>();
            MsgRouter.Send(MsgCodeName.ArrowOnPenetrate, new ArrowOnPenetrateData(Id, receiver.OwnerId, Flight.Skewer(receiver)));
        }
    }

    /// <summary>Handles a hit on a solid object. The arrow breaks, sticks, bounces off or flies on.</summary>
    private void HandleResistantHit(Hit contact, IDamageReceiver receiver, float damageDealt)
    {
        if (ArrowLevel.IsDestroyable) Shatter();
        else if (!CanStick(damageDealt)) GlanceOff();
        else if (Arrowhead.CutsThrough(contact)) return;    // flies on
        else if (DestroyableObstacle.HasBroken(contact)) GlanceOff();
        else ThrustIn(contact, receiver, damageDealt);
    }

    private bool CanStick(float damageDealt) => ArrowLevel.ThrustBehavior switch
    {
        ThrustBehavior.Always => true,
        ThrustBehavior.Never => false,
        _ => damageDealt != 0,
    };

    private void ThrustIn(Hit contact, IDamageReceiver receiver, float damageDealt)
    {
        Flight.ThrustIn(contact, damageDealt);
        var message = new ArrowOnThrustInData(
            Id, Transform.Position, Angles.ToEuler(Transform.Rotation), contact.Point, receiver.ReceiverId, receiver.Transform.Position);
        StopOnHit(contact, notifyPenetrable: true);
        MsgRouter.Send(MsgCodeName.ArrowOnThrustIn, message);
    }

    private void Shatter()
    {
        DestroyInFlight();
        MsgRouter.Send(MsgCodeName.ArrowOnDestroyed, Id);
    }

    private void GlanceOff()
    {
        Deflect();
        MsgRouter.Send(MsgCodeName.ArrowOnTangent, Id);
    }

    /// <summary>Returns the damage receiver of the object that was hit. Logs an error and returns null if there is none.</summary>
    private IDamageReceiver? FindReceiver(Hit contact)
    {
        var receiver = GameUtils.GetDamageTarget(contact);
        if (receiver is null)
            this.LogDebugError($"{Object.Path} has hit {contact.Collider!.Object.Path}, which has no damage receiver, and flies on.");
        return receiver;
    }

    private HitInfo CreateHitInfo(Hit contact, IDamageReceiver receiver) => HitInfo.Create(contact, Flight.GetDirection(), Flight.GetSpeed(), receiver);

    /// <summary>Applies a hit and sends it to the opponent's client.</summary>
    /// <returns>The damage dealt.</returns>
    private float ApplyAndSendHit(HitInfo info, IDamageReceiver receiver)
    {
        float damageDealt = ApplyHit(info, receiver);
        MsgRouter.Send(MsgCodeName.ArrowOnHit, new ArrowOnHitData(Id, info, Transform.Position, Angles.ToEuler(Transform.Rotation)));
        return damageDealt;
    }

    /// <summary>Moves the arrow back to the surface it hit and makes it bounce off.</summary>
    private void BounceOff()
    {
        var velocity = GetVelocity();
        impact ??= FindTouchedSurface();
        if (impact is var (point, normal))
        {
            var direction = Flight.GetDirection();
            float overshoot = Vector2.Dot(Tip.Position.XY() - point, direction);
            Transform.Position -= (direction * Math.Clamp(overshoot, 0, MaxCorrection)).To_XYz(0);
            velocity = Vector2.Reflect(velocity, normal);
        }
        View?.Fall(velocity * SpeedKept);
    }

    /// <summary>
    /// Searches the flight path for the surface that the shaft has touched on the authoritative client. Returns null if there is none,
    /// because the arrow has only grazed something. It then keeps its direction.
    /// </summary>
    private (Vector2 Point, Vector2 Normal)? FindTouchedSurface()
    {
        var from = Flight.GetPositionAt(Flight.FlightTime - TouchSearchTime);
        var to = Flight.GetPositionAt(Flight.FlightTime + TouchSearchTime);
        foreach (var hit in Stage.Physics.LineCastAll(from, to, GameLayers.HitBoxGeometryObstacleBirdShieldHatMask))
            if (hit.Collider!.Get<IDamageReceiver>() is { Surface: not HitSurfaceType.Soft }) return (hit.Point, hit.Normal);
        return null;
    }

    private void Stick()
    {
        Get<FixedStepInterpolation>()?.DestroyNow();        // otherwise, interpolation would keep moving the stuck arrow
        View?.Tremble();
        Camera.OnArrowEnded(0);
        EndFlight();
        Finish(destroyObject: false, immediate: false);
    }

    private void EndFlight()
    {
        View?.EndFlight();
        SoundManager.StopOwnedSound(this, FlightSound);
        isFlying = false;
        if (MovingObjectsAgregator.Exists) MovingObjectsAgregator.I.MarkDead(Transform);
        Finished.Raise(this);
    }

    /// <summary>Removes this component and lets the turn continue.</summary>
    /// <param name="destroyObject">Whether to destroy the whole arrow instead of only this component.</param>
    /// <param name="immediate">
    /// Whether the turn can continue immediately. Otherwise, it waits for <see cref="CloudArrowLevel.WaitTime"/>, so that players can see
    /// the result.
    /// </param>
    private void Finish(bool destroyObject, bool immediate)
    {
        this.LogDebug($"ArrowController fFinsh {ActorsCounter.I.Count}");
        ActorsCounter.I.Remove(this, immediate ? 0 : ArrowLevel.WaitTime);
        MissileCounter.I.Unregister(Id);
        if (destroyObject) Object.Destroy();
        else Destroy();
        Arrowhead.OnFinished();
    }
}
