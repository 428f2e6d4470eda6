using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// The cannon on a <see cref="CastleTower"/>, which arrows can destroy. Once charged, it shoots to the left in place of the archer on the
/// right.
/// </summary>
public sealed class TowerCannon : BaseObstacle
{
    /// <summary>Launch speed of the cannon's arrows, in the same unit as <see cref="ArrowController.GetSpeed"/>.</summary>
    private const float ShotSpeed = 15;

    /// <summary>Aim before the first shot, from 0 (straight down) to 1 (straight up). See <see cref="MathUtils.AimToAngle"/>.</summary>
    private const float InitialAim = 0.25f;

    /// <summary>Initial speed of the aiming animation. At 1, the whole animation would take one second.</summary>
    private const float InitialAimSpeed = 6;

    /// <summary>Final speed of the aiming animation. At 1, the whole animation would take one second.</summary>
    private const float FinalAimSpeed = 1;

    /// <summary>Delay between aiming and shooting, in seconds.</summary>
    private const float ShotDelay = 0.5f;

    /// <summary>How long arrows keep passing through the cannon after it has fired, in seconds.</summary>
    private const float PassThroughTime = 1;

    private CastleTower tower = null!;
    private float health;

    /// <summary>Current aim, from 0 (straight down) to 1 (straight up). See <see cref="MathUtils.AimToAngle"/>.</summary>
    private float aim = InitialAim;

    private int charges;

    public bool IsAlive => health >= 0;

    public bool IsCharged => charges >= tower.Params.ChargesNeeded;

    public float HealthFraction => (health / tower.Params.CannonHealth).Saturate();

    public float ChargeFraction => (float)charges / tower.Params.ChargesNeeded;

    /// <summary>Anticlockwise rotation of the barrel, in degrees. At 0, the barrel points left.</summary>
    public float BarrelAngle => MathUtils.AimToAngle(aim, towardRight: false) - 180;

    public static TowerCannon Create(CastleTower tower)
    {
        var cannon = new SceneObject(nameof(TowerCannon), tower.Transform) { Layer = GameLayers.Obstacle };
        cannon.Transform.LocalPosition = new Vector3(-0.95f, 1.72f, 0) * (CastleTower.Size / Style.WorldUnit);
        cannon.Add(new BoxCollider { Size = new Vector2(0.7f, 0.4f) * (CastleTower.Size / Style.WorldUnit) });
        return cannon.Add(new TowerCannon { tower = tower, health = tower.Params.CannonHealth });
    }

    public void AddCharge() => charges++;

    /// <summary>Coroutine that aims, fires an arrow and ends the owner's turn.</summary>
    /// <param name="owner">The archer in whose place the cannon shoots.</param>
    public IEnumerator Shoot(Archer owner)
    {
        HitBox.SetIgnoreRaycast(true);
        var arrow = PrepareArrow(owner);
        float targetAim = BotTrajectorySolver.FindCannonShot(Transform.Position.XY(), arrow.GetAero(), ShotSpeed, towardRight: false).Aim;

        float startAim = aim;
        for (float progress = 0, speed = InitialAimSpeed; progress < 1; speed = float.Lerp(InitialAimSpeed, FinalAimSpeed, progress))
        {
            progress = (progress + Time.Delta * speed).Saturate();
            aim = float.Lerp(startAim, targetAim, progress);
            yield return null;
        }
        yield return Wait.Seconds(ShotDelay);

        charges = 0;
        owner.EndTurn(skipped: false);

        float angle = MathUtils.AimToAngle(aim, towardRight: false).ToRadians();
        arrow.Transform.Free(Vector3.One);
        arrow.Launch(angle, ShotSpeed, withSound: true);
        ArrowFactory.ShowFlight(arrow, ShotSpeed, angle, Side.Left);
        TurnController.I.OnShotDone();

        yield return Wait.Seconds(PassThroughTime);
        HitBox.SetIgnoreRaycast(false);
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        health -= damage.Base;
        if (!IsAlive) Object.SetActive(false);
        return damage.Base;
    }

    public override void SetIgnoreRaycast(bool on) { }

    private ArrowController PrepareArrow(Archer owner)
    {
        var arrow = ArrowFactory.Create(tower.Params.Arrow, tower.Params.ArrowLevel, tower.Params.BowLevel, owner, Transform);
        arrow.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
        return arrow;
    }
}
