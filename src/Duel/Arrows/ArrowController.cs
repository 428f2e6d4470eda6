using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// An arrow from the hand to where it ends. The game that decides the turn finds out what it hits; the other player's game flies the same arrow and is told
/// how it ends. When the flight is over this component goes; the arrow stays where it sticks or falls.
/// </summary>
[StepOrder(-50)]
public sealed class ArrowController : Script, INetworkIdentified, IDebugLogger
{
    private const string FlightSound = "ArrowFlight";

    /// <summary>When it glances off: units that it is taken back at most, and the part of its speed that is left.</summary>
    private const float MaxCorrection = 0.35f, SpeedKept = 0.3f;

    /// <summary>So many units beyond the place of play nobody will tell any more how its flight ends.</summary>
    private const float Forgotten = 40;

    private ArrowHitDetector? detector;
    private IPenetrable? penetrable;
    private float launchTime;
    private bool isFlying;

    /// <summary>The flight has ended.</summary>
    public event Action<ArrowController>? Finished;

    /// <summary>Its tip has met something; what follows from that comes later.</summary>
    public event Action<HitInfo>? Hit;

    /// <summary>Something has touched its shaft, or its tip without going in.</summary>
    public event Action<HitInfo>? Glance;

    public event Action? OutOfBounds;

    /// <summary>The arrow's number, the same in both players' games; 0 until it flies.</summary>
    public uint Id { get; set; }

    /// <summary>Who shoots it.</summary>
    public Archer Owner { get; private set; } = null!;

    public ArrowFlight Flight { get; private set; } = null!;

    public Arrowhead Arrowhead { get; private set; } = null!;

    public CloudArrowLevel ArrowLevel { get; private set; } = null!;

    public ArrowheadType ArrowType => ArrowLevel.ArrowType;

    /// <summary>It makes no difference which part of a body it hits.</summary>
    public bool IsIgnoreParts => ArrowLevel.IsIgnoreParts;

    /// <summary>Whether it is shot to the right.</summary>
    public bool IsTowardRight => Flight.IsTowardRight;

    public Transform Tip => Transform.Find("Spike")!;

    /// <summary>Gone before this one when the whole arrow is destroyed.</summary>
    private ArrowView? View => Get<ArrowView>();

    private static CameraBehavior Camera => RoundCamera.I.Behavior;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public Aero GetAero() => Flight.GetAero();

    public Vector2 GetPosition2D() => Transform.Position.XY();

    public Quaternion GetRotation() => Transform.Rotation;

    /// <summary>The end of its shaft.</summary>
    public Transform GetBack() => Transform.Find("Back")!;

    public float GetLaunchSpeed() => Flight.GetLaunchSpeed();

    public float GetSpeed() => Flight.GetSpeed();

    public Vector2 GetVelocity() => Flight.GetVelocity();

    /// <param name="bow">Of the shooter.</param>
    /// <param name="numbers">Of the arrow.</param>
    /// <param name="level">Of the arrow.</param>
    /// <param name="owner">The shooter.</param>
    public void Setup(BowParams bow, ArrowheadParams numbers, CloudArrowLevel level, Archer owner)
    {
        (ArrowLevel, Owner) = (level, owner);
        Flight = new ArrowFlight(numbers.AeroShift, Transform, level.MinThrustLength, owner.OpponentSide == Side.Right);
        Arrowhead = Arrowhead.Create(level.ArrowType, this, bow.Damage, numbers);
    }

    /// <param name="angle">Radians.</param>
    /// <param name="speed">Of the shot.</param>
    /// <param name="withSound">It can be heard flying.</param>
    /// <param name="isUnderway">It was a part of one that flies.</param>
    public void Launch(float angle, float speed, bool withSound, bool isUnderway = false)
    {
        if (withSound) PlayFlightSound();
        Begin(angle, speed, isUnderway);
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

    /// <param name="speed">Volume that it loses in a second.</param>
    public void FadeFlightSound(float speed) => SoundManager.FadeOutOwnedSound(this, FlightSound, speed);

    /// <summary>Sends it another way from where it is.</summary>
    public void Relaunch(float angle, float speed)
    {
        View?.Turn();
        Begin(angle, speed, isUnderway: true);
    }

    /// <summary>From now on this game finds out what the arrow hits.</summary>
    public void EnsureHitDetector()
    {
        if (detector is not null) return;
        detector = Arrowhead.CreateDetector(Transform, Tip, GetBack());
        detector.Prepare(armNow: false);
    }

    public void SetSweepFlies(bool on) => Flight.SweepsFlies = on;

    public void SetPenetrable(IPenetrable it) => penetrable = it;

    /// <summary>A push, once it falls.</summary>
    public void AddForce(Vector2 impulse) => Get<Body>()?.AddImpulse(impulse);

    /// <summary>A push that turns it anticlockwise, once it falls.</summary>
    public void AddTorque(float impulse) => Get<Body>()?.AddSpinImpulse(impulse);

    /// <returns>The damage done.</returns>
    public float ApplyHit(HitInfo info, IDamageReceiver receiver) => Arrowhead.ProcessHit(info, receiver);

    /// <summary>It sticks in what it has hit.</summary>
    /// <param name="hit">Where.</param>
    /// <param name="notifyPenetrable">What it carries stays there too.</param>
    public void StopOnHit(Hit hit, bool notifyPenetrable)
    {
        if (notifyPenetrable) penetrable?.OnPenetrated(hit);
        Stick();
    }

    /// <summary>Lets the arrow stay in something of which only the place is known.</summary>
    public void StopAt(Transform target, Vector2 position, bool notifyPenetrable)
    {
        if (notifyPenetrable) penetrable?.ApplyPenetration(target, position);
        Stick();
    }

    /// <summary>It glances off, falls and stays lying.</summary>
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
        if (LevelController.Exists) LevelController.I.Background?.OnLost(GetPosition2D());
        EndFlight();
        Finish(destroyObject: true, immediate: true);
    }

    public void DestroyInFlight()
    {
        if (Arrowhead.LeavesSplinters) VisualParticle.SpawnRotated(PoolController.I.Splinters, Transform.Position, Transform.Rotation);
        EndFlight();
        Finish(destroyObject: true, immediate: false);
    }

    protected override void OnFixedStep()
    {
        Arrowhead.OnStep(Time.FixedDelta);
        if (!isFlying || !Flight.Advance(ShotTime - launchTime, Time.FixedDelta)) return;
        if (detector is null || !RoundController.I.IsMaster)
        {
            if (!LevelController.I.Bounds.Grown(Forgotten).Contains(GetPosition2D())) OnOutOfBounds();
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

    /// <summary>Whoever takes it out of the air must not leave the turn waiting for it.</summary>
    protected override void OnDestroyed()
    {
        if (!isFlying || !ActorsCounter.Exists) return;
        EndFlight();
        ActorsCounter.I.Remove(this);
        MissileCounter.I.Unregister(Id);
    }

    private void Begin(float angle, float speed, bool isUnderway)
    {
        Flight.Launch(angle, speed, isUnderway);
        launchTime = isUnderway ? ShotTime - Time.FixedDelta : ShotTime;
    }

    private void LeaveBounds()
    {
        OutOfBounds.Raise();
        var (direction, speed) = (Flight.GetDirection(), Flight.GetSpeed());
        OnOutOfBounds();
        MsgRouter.Send(MsgCodeName.ArrowOnOutOfBounds, Id);
        Arrowhead.OnOutOfBounds(direction, speed);
    }

    /// <summary>A blade may meet several things in a step, until one of them stops it.</summary>
    private void HandleHits()
    {
        HandleHit(detector!.Contact);
        foreach (var contact in detector.ExtraContacts)
            if (isFlying) HandleHit(contact);
    }

    private void HandleHit(Hit contact)
    {
        if (FindReceiver(contact) is not { } receiver) return;
        var info = Describe(contact, receiver);
        Hit.Raise(info);
        float dealt = Apply(info, receiver);
        if (receiver.DestroysArrow) Shatter();
        else if (info.Type == HitSurfaceType.Weak) RunThrough(receiver);
        else if (info.Type == HitSurfaceType.Resistant) GoIn(contact, receiver, dealt);
    }

    /// <summary>Its shaft gets caught, or its tip has no force.</summary>
    private void HandleGlance(Hit contact)
    {
        if (!Arrowhead.StopsArrow || FindReceiver(contact) is not { } receiver) return;
        Glance.Raise(Describe(contact, receiver));
        if (!receiver.StopsArrow || Arrowhead.CutsThrough(contact)) return;
        receiver.OnArrowHit(this);
        if (receiver.DestroysArrow) Shatter();
        else if (receiver.Surface != HitSurfaceType.Soft) GlanceOff();
    }

    private void RunThrough(IDamageReceiver receiver)
    {
        if (ArrowLevel.IsDestroyable) Shatter();
        else if (ArrowLevel.ThrustBehavior != ThrustBehavior.Never)
        {
            penetrable = receiver.Transform.Object.Get<IPenetrable>();
            MsgRouter.Send(MsgCodeName.ArrowOnPenetrate, new ArrowOnPenetrateData(Id, receiver.OwnerId, Flight.Skewer(receiver)));
        }
    }

    private void GoIn(Hit contact, IDamageReceiver receiver, float dealt)
    {
        if (ArrowLevel.IsDestroyable) Shatter();
        else if (ArrowLevel.ThrustBehavior == ThrustBehavior.Never || (dealt == 0 && ArrowLevel.ThrustBehavior != ThrustBehavior.Always)) GlanceOff();
        else if (Arrowhead.CutsThrough(contact)) return;
        else if (DestroyableObstacle.HasBroken(contact)) GlanceOff();
        else ThrustIn(contact, receiver, dealt);
    }

    private void ThrustIn(Hit contact, IDamageReceiver receiver, float dealt)
    {
        Flight.ThrustIn(contact, dealt);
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

    private IDamageReceiver? FindReceiver(Hit contact)
    {
        var receiver = GameUtils.GetDamageTarget(contact);
        if (receiver is null) this.LogDebugError($"{Object.Path} has hit {contact.Collider!.Object.Path}, which nobody answers for, and flies on.");
        return receiver;
    }

    private HitInfo Describe(Hit contact, IDamageReceiver receiver) => HitInfo.Create(contact, Flight.GetDirection(), Flight.GetSpeed(), receiver);

    private float Apply(HitInfo info, IDamageReceiver receiver)
    {
        float dealt = ApplyHit(info, receiver);
        MsgRouter.Send(MsgCodeName.ArrowOnHit, new ArrowOnHitData(Id, info, Transform.Position, Angles.ToEuler(Transform.Rotation)));
        return dealt;
    }

    /// <summary>It bounces off what its tip or its shaft has met.</summary>
    private void BounceOff()
    {
        var way = Flight.GetDirection();
        var normal = -way;                                                     // all that the other player's game knows
        if (detector is { Contact: { Collider: not null } contact })
        {
            normal = contact.Normal;
            float tooFar = Vector2.Dot(Tip.Position.XY() - contact.Point, way);
            Transform.Position -= (way * Math.Clamp(tooFar, 0, MaxCorrection)).To_XYz(0);
        }
        View?.Fall(Vector2.Reflect(GetVelocity(), normal) * SpeedKept);
    }

    private void Stick()
    {
        Get<FixedStepInterpolation>()?.DestroyNow();                                     // it would still glide between its places in the air
        View?.Tremble();
        Camera.OnArrowEnded(0);
        EndFlight();
        Finish(destroyObject: false, immediate: false);
    }

    private void EndFlight()
    {
        View?.Land();
        SoundManager.StopOwnedSound(this, FlightSound);
        isFlying = false;
        if (MovingObjectsAgregator.Exists) MovingObjectsAgregator.I.MarkDead(Transform);
        Finished.Raise(this);
    }

    /// <param name="destroyObject">Nothing stays of it.</param>
    /// <param name="immediate">The turn needn't wait until one has seen what it has done.</param>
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
