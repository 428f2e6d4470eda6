using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Held up against the rival's shots, and thrown down for one's own. What it takes, its archer doesn't, until it breaks.</summary>
public sealed class ArcherShield : BaseObstacle
{
    /// <summary>How hard it is thrown, if nothing special happens.</summary>
    public const float DefaultForce = 3.495f;

    public const string Folder = "Prefabs/Shields/";

    private const float SampleTime = 0.1f, SampleDistance = 0.05f;
    private const float LandingTime = 0.3f;
    private const float TimeInFront = 1, DepthBehind = 0.85f;
    private const float Throw = 0.5f;
    private const float WreckTime = 3, GoneAfter = 0.1f;

    /// <summary>Seconds until flames on it burn down, and in which lightning runs over it.</summary>
    private const float FireTime = 0.5f, LightningTime = 2;

    private Body body = null!;
    private ShieldCollisionSound sound = null!;
    private Transform home = null!;
    private Vector2 lastPlace, way;
    private Routine? landing;
    private bool hasLanded, isBroken;

    public Archer Archer { get; private set; } = null!;

    /// <summary>In his hand, not on the ground.</summary>
    public bool IsRaised => body.IsKinematic;

    /// <summary>The cold that has come through it covers it too.</summary>
    public bool FreezesWithHolder { get; private set; }

    public Shield Picture => new(Form, Archer.ShieldHealth.Fraction < 0.5f ? ShieldWear.Damaged : ShieldWear.Whole);

    /// <summary>What clings to it.</summary>
    public Ailments Ailments => Get<VisualReactor>()!.Ailments;

    public required ShieldForm Form { get; init; }

    public override bool StopsArrow => false;

    public override HitTargetType? TargetType => HitTargetType.ArcherShield;

    public override IObstacleDamageReceiver DamageReceiver => new ShieldDamageReceiver(this);

    /// <summary>In the hand of an archer who stands already.</summary>
    public static ArcherShield Create(ShieldSize size, Archer archer)
    {
        var shield = Templates.Create(Folder + size, archer.Body.Stuff.ShieldPoint)!.Get<ArcherShield>()!;
        shield.Init(archer);
        return shield;
    }

    public void Init(Archer archer) => (Archer, home) = (archer, Transform.Parent!);

    /// <param name="active">Raised, or dropped.</param>
    /// <param name="nextFrame">Dropped a frame later.</param>
    /// <param name="force">How hard it is thrown.</param>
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
            if (isBroken) return damage.Base;                  // that was enough
            reacts = true;
        }
        if (reacts) Archer.Body.ReactToShieldHit(data.Source);
        if (Archer.ShieldHealth.Current <= 0) Break();
        else ShowHit(data);
        return damage.Base;
    }

    /// <summary>Only that of the archer who is shot at.</summary>
    public override void SetIgnoreRaycast(bool on)
    {
        if (TurnController.I.CurrentLocation != Archer.Location) base.SetIgnoreRaycast(on);
    }

    protected override SceneObject CreateHitBox() => Object.GetInChildren<Collider>()!.Object;

    protected override void OnCreated()
    {
        base.OnCreated();
        ObstaclesController.I.IgnoreRaycastChanged += SetIgnoreRaycast;
        (body, sound) = (Get<Body>()!, Object.GetOrAdd<ShieldCollisionSound>());
        sound.SetMuted(false);
        StartRoutine(SampleWay());
    }

    protected override void OnContact(Contact contact)
    {
        if (!hasLanded) landing ??= StartRoutine(Land());
        sound.Play();
    }

    /// <summary>Cold and acid show on it as long as they last on its archer.</summary>
    private void ShowHit(DamageData data)
    {
        SoundManager.PlaySound("ShieldHit", Transform.Position);
        if (data.Source == DamageKind.Fire) Ailments.Add(Ailment.Burning, FireTime);
        else if (data.Source == DamageKind.Tesla) Ailments.Add(Ailment.Electrified, LightningTime);
        if (PoolController.Exists) VisualParticle.Spawn(PoolController.I.ShieldDamage, data.HitPoint);
    }

    private void Raise()
    {
        sound.SetMuted(false);
        body.IsKinematic = true;
        HitBox.Object.Layer = GameLayers.Shield;
        Transform.SetParent(home, keepWorld: false);
        (Transform.LocalPosition, Transform.LocalRotation) = (default, Quaternion.Identity);
        Archer.Body.PlaceBow(withShield: true);
    }

    private void Drop(float force)
    {
        if (!IsRaised) return;
        Transform.SetParent(null);
        Transform.Rotation = Quaternion.Identity;              // a turned archer's shield would fall seen from behind
        body.IsKinematic = false;
        float push = Rnd.Random(Throw);
        if (TurnController.I.CurrentLocation == Archer.Location)
        {
            LetArrowsPass();
            body.AddImpulse(new(way.X * force, push));
        }
        else body.AddImpulse(new(Rnd.Random(Throw), push));
        body.AddSpinImpulse(Rnd.Random(Throw));
        RunDelayed(TimeInFront, StandBack);
    }

    private void StandBack()
    {
        if (IsRaised) return;
        Transform.Position = Transform.Position with { Z = DepthBehind };
        LetArrowsPass();
    }

    /// <summary>What lies on the ground must not catch its own archer's arrows, and a dead man's shield none. It still falls like any loose thing.</summary>
    internal void LetArrowsPass() => HitBox.Object.Layer = GameLayers.Bones;

    private void Break()
    {
        isBroken = true;
        SoundManager.PlaySound("ShieldDestroy", Transform.Position);
        Archer.Body.SetShieldPose(false);
        Archer.ClearShield();
        var wreck = Templates.Create(Folder + "Shield_destroy")!;
        wreck.Position = Transform.Position;
        wreck.Get<ShieldWreck>()!.Fly(Picture, Archer.Team);
        wreck.Destroy(WreckTime);
        RunDelayed(GoneAfter, Vanish);
    }

    /// <summary>What has stuck in it falls.</summary>
    private void Vanish()
    {
        foreach (var arrow in Object.GetAllInChildren<ArrowView>().ToArray()) arrow.Fall(new(1.5f * Archer.Body.Facing, 0));
        Object.Destroy();
    }

    /// <summary>Which way it has last been moved: that is where it flies when it is thrown.</summary>
    private IEnumerator SampleWay()
    {
        while (true)
        {
            var place = Transform.Position.XY();
            if (Vector2.Distance(place, lastPlace) > SampleDistance) (way, lastPlace) = (Vector2.Normalize(place - lastPlace), place);
            yield return Wait.Seconds(SampleTime);
        }
    }

    private IEnumerator Land()
    {
        yield return Wait.Seconds(LandingTime);
        hasLanded = true;
        sound.SetMuted(true);
        landing = null;
    }
}
