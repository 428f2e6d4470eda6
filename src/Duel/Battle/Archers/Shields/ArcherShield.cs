using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// The shield that an archer holds during the opponent's turn and drops before shooting. It absorbs damage until it breaks.
/// </summary>
public sealed class ArcherShield : BaseObstacle
{
    /// <summary>Default horizontal impulse of a thrown shield.</summary>
    public const float DefaultForce = 3.495f;

    /// <summary>Path prefix of the shield template names.</summary>
    public const string Folder = "Prefabs/Shields/";

    /// <summary>How long a raised shield takes to reach the archer's hand, and the bow to reach their back, in seconds.</summary>
    public const float RaiseTime = 0.25f;

    /// <summary>How quickly <see cref="trail"/> follows the shield, per second. Higher values follow more closely.</summary>
    private const float TrailRate = 10;

    /// <summary>
    /// How far the shield must be behind its <see cref="trail"/> to be thrown backwards rather than forwards, in world units.
    /// </summary>
    private const float BackwardThrowDistance = 0.1f;

    /// <summary>How long a dropped shield keeps making collision sounds after its first contact, in seconds.</summary>
    private const float LandingTime = 0.3f;

    /// <summary>How long a dropped shield stays in front of the archers before it moves behind them, in seconds.</summary>
    private const float TimeInFront = 1;

    /// <summary>Z coordinate of a dropped shield after it has moved behind the archers.</summary>
    private const float DepthBehind = 0.85f;

    /// <summary>Maximum random impulse and spin added to a dropped shield, so that each one falls slightly differently.</summary>
    private const float MaxRandomImpulse = 0.5f;

    /// <summary>Delay before a broken shield is removed, in seconds.</summary>
    private const float RemovalDelay = 0.1f;

    /// <summary>Horizontal speed of the arrows that fall out of a broken shield, in world units per second.</summary>
    private const float ArrowFallSpeed = 1.5f;

    /// <summary>How long the shield burns after a fire hit, in seconds.</summary>
    private const float FireTime = 0.5f;

    /// <summary>How long lightning runs over the shield after an electric hit, in seconds.</summary>
    private const float LightningTime = 2;

    private Body body = null!;
    private ShieldCollisionSound sound = null!;

    /// <summary>Attachment point at the archer's hand, used as the parent of a raised shield.</summary>
    private Transform shieldPoint = null!;

    /// <summary>World position that follows the shield with a delay. Shows in which direction the archer moves the shield.</summary>
    private Vector2 trail;
    private Routine? landing;
    private bool hasLanded, isBroken;

    public Archer Archer { get; private set; } = null!;

    /// <summary>Whether the archer is holding the shield. False after it has been dropped.</summary>
    public bool IsRaised => body.IsKinematic;

    /// <summary>Whether the shield is in the archer's hand. A raised shield takes a moment to get there.</summary>
    public bool IsInHand => IsRaised && Transform.LocalPosition == default;

    /// <summary>
    /// Whether the freeze effect currently being applied to the archer also covers the shield in frost. False at all other times.
    /// </summary>
    public bool FreezesWithHolder { get; private set; }

    /// <summary>The shield's current appearance. Looks damaged below half health.</summary>
    public Shield Picture => new(Form, Archer.ShieldHealth.Fraction < 0.5f ? ShieldWear.Damaged : ShieldWear.Whole);

    /// <summary>Visual status effects on the shield, such as flames or frost.</summary>
    public Ailments Ailments => Get<VisualReactor>()!.Ailments;

    public required ShieldForm Form { get; init; }

    public override bool StopsArrow => false;

    public override HitTargetType? TargetType => HitTargetType.ArcherShield;

    public override IObstacleDamageReceiver DamageReceiver => new ShieldDamageReceiver(this);

    /// <summary>Creates a shield in an archer's hand. The archer's body must already exist.</summary>
    public static ArcherShield Create(ShieldSize size, Archer archer)
    {
        var shield = Templates.Create(Folder + size, archer.Body.Stuff.ShieldPoint)!.Get<ArcherShield>()!;
        shield.Init(archer);
        return shield;
    }

    public void Init(Archer archer) => (Archer, shieldPoint) = (archer, Transform.Parent!);

    /// <summary>Raises or drops the shield, unless it is broken.</summary>
    /// <param name="active">True to raise the shield, false to drop it.</param>
    /// <param name="nextFrame">Whether to drop the shield in the next frame rather than immediately.</param>
    /// <param name="force">
    /// Horizontal impulse for throwing the shield away during the archer's own turn. At other times, the shield just falls.
    /// </param>
    public void SetActive(bool active, bool nextFrame, float force)
    {
        if (active) hasLanded = false;
        if (isBroken || IsRaised == active) return;

        landing?.Stop();
        landing = null;
        if (active) Raise();
        else if (nextFrame) RunNextFrame(() => Drop(force));
        else Drop(force);
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (isBroken) return 0;

        Archer.DamageShield(arrow?.Arrowhead.GetShieldLoss(damage.Base) ?? damage.Base);
        bool reacts = arrow?.Arrowhead.IsFeltThroughShield(effect) ?? true;

        if (effect is { PassesShield: true })
        {
            FreezesWithHolder = effect.CoversShield && Archer.ShieldHealth.Current > 0;
            Archer.AddPostEffect(effect);
            FreezesWithHolder = false;
            if (isBroken) return damage.Base;               // the effect has already broken the shield
            reacts = true;
        }

        if (reacts) Archer.Body.ReactToShieldHit(data.Source);
        if (Archer.ShieldHealth.Current <= 0) Break();
        else ShowHit(data);
        return damage.Base;
    }

    /// <summary>Sets whether raycasts pass through the shield. Has no effect during the archer's own turn.</summary>
    public override void SetIgnoreRaycast(bool on)
    {
        if (TurnController.I.CurrentLocation != Archer.Location) base.SetIgnoreRaycast(on);
    }

    protected override SceneObject CreateHitBox() => Object.GetInChildren<Collider>()!.Object;

    protected override void OnCreated()
    {
        base.OnCreated();
        ObstaclesController.I.IgnoreRaycastChanged += SetIgnoreRaycast;
        body = Get<Body>()!;
        sound = Object.GetOrAdd<ShieldCollisionSound>();
        sound.SetMuted(false);
    }

    protected override void OnFrame() => trail = Vector2.Lerp(trail, Transform.Position.XY(), 1 - MathF.Exp(-TrailRate * Time.Delta));

    protected override void OnContact(Contact contact)
    {
        if (!hasLanded) landing ??= StartRoutine(Land());
        sound.Play();
    }

    /// <summary>
    /// Plays the sound and visual effects of a hit that didn't break the shield. Frost and acid are shown elsewhere, because the archer's
    /// status effects control how long they last.
    /// </summary>
    private void ShowHit(DamageData data)
    {
        SoundManager.PlaySound("ShieldHit", Transform.Position);
        if (data.Source == DamageKind.Fire) Ailments.Add(Ailment.Burning, FireTime);
        else if (data.Source == DamageKind.Tesla) Ailments.Add(Ailment.Electrified, LightningTime);
        if (!PoolController.Exists) return;

        var direction = -(Vector2)data.ForceDirection;
        if (direction == default) direction = new(Archer.Body.Facing, 0); // acid and lasers don't come from one side
        VisualParticle.SpawnToward(PoolController.I.ShieldDamage, data.HitPoint, direction);
    }

    private void Raise()
    {
        sound.SetMuted(false);
        body.IsKinematic = true;
        HitBox.Object.Layer = GameLayers.Shield;
        Transform.SetParent(shieldPoint);
        StartRoutine(MoveToHand());
        Archer.Body.PlaceBow(withShield: true);
    }

    /// <summary>Coroutine that moves a raised shield from the ground to the archer's hand.</summary>
    private IEnumerator MoveToHand()
    {
        var (start, startRotation) = (Transform.LocalPosition with { Z = 0 }, Transform.LocalRotation);
        for (float time = 0; IsRaised && !IsInHand; time += Time.Delta)
        {
            float distance = 1 - Ease.Out(Math.Min(1, time / RaiseTime));
            Transform.LocalPosition = start * distance;
            Transform.LocalRotation = Quaternion.Slerp(Quaternion.Identity, startRotation, distance);
            yield return null;
        }
    }

    private void Drop(float force)
    {
        if (!IsRaised) return;
        Transform.SetParent(null);
        body.IsKinematic = false;

        float push = RandomImpulse();
        if (TurnController.I.CurrentLocation == Archer.Location)
        {
            LetArrowsPass();
            // Every throw has the full force. Otherwise, the shield could land at the archer's feet and suddenly disappear behind them.
            float facing = Archer.Body.Facing;
            bool isThrownBack = (Transform.Position.X - trail.X) * facing < -BackwardThrowDistance;
            body.AddImpulse(new((isThrownBack ? -facing : facing) * force, push));
        }
        else body.AddImpulse(new(RandomImpulse(), push));
        body.AddSpinImpulse(RandomImpulse());

        RunDelayed(TimeInFront, MoveToBack);
    }

    private float RandomImpulse() => float.Lerp(-MaxRandomImpulse, MaxRandomImpulse, Random.NextSingle());

    /// <summary>Moves a dropped shield behind the archers, unless it lies at the feet of its dead owner.</summary>
    private void MoveToBack()
    {
        if (IsRaised) return;
        LetArrowsPass();
        if (!Archer.IsDead) Transform.Position = Transform.Position with { Z = DepthBehind };
    }

    /// <summary>
    /// Lets arrows pass through the shield, which still collides with the ground. Otherwise, a dropped shield could stop its own archer's
    /// arrows, and a dead archer's shield could stop any arrow.
    /// </summary>
    internal void LetArrowsPass() => HitBox.Object.Layer = GameLayers.Bones;

    private void Break()
    {
        isBroken = true;
        SoundManager.PlaySound("ShieldDestroy", Transform.Position);
        Archer.Body.SetShieldPose(false);
        Archer.ClearShield();

        var wreck = Templates.Create(Folder + "Shield_destroy")!;
        wreck.Position = Transform.Position;
        wreck.Transform.Rotation = Transform.Rotation;
        wreck.Get<ShieldWreck>()!.Fly(Picture, Archer.Team);
        wreck.Destroy(ShieldWreck.Lifetime);

        RunDelayed(RemovalDelay, Vanish);
    }

    /// <summary>Removes the broken shield. Any arrows stuck in it fall to the ground.</summary>
    private void Vanish()
    {
        foreach (var arrow in Object.GetAllInChildren<ArrowView>().ToArray()) arrow.Fall(new(ArrowFallSpeed * Archer.Body.Facing, 0));
        Object.Destroy();
    }

    /// <summary>Coroutine that mutes the collision sounds shortly after a dropped shield's first contact.</summary>
    private IEnumerator Land()
    {
        yield return Wait.Seconds(LandingTime);
        hasLanded = true;
        sound.SetMuted(true);
        landing = null;
    }
}
