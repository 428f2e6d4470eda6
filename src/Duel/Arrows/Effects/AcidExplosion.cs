using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Acid splash at the point where an acid arrow hits: flying drops and, if the arrow hits the ground, a puddle.</summary>
public sealed class AcidExplosion : PaperDrawable
{
    /// <summary>How long a drop of acid stays visible after it has hit something, in seconds.</summary>
    private const float SplashTime = 0.35f;

    /// <summary>Time from the splash until the puddle begins to shrink, in seconds.</summary>
    private const float PuddleTime = 2.4f;

    /// <summary>How long the puddle takes to grow, and later to shrink, in seconds.</summary>
    private const float PuddleGrowTime = 0.25f;

    /// <summary>Maximum half-width of the puddle, in world units.</summary>
    private const float PuddleHalfWidth = 0.9f;

    /// <summary>Radius of a drop of acid, in canvas units.</summary>
    private const float ClotRadius = 13;

    /// <summary>Initial distance between the drops and the surface that was hit, in world units.</summary>
    private const float Gap = 0.02f;

    private readonly List<AcidClot> clots = [];
    private AcidPostEffect effect = null!;
    private (Vector2 Center, float HalfWidth) puddle;
    private float clotDamage;

    /// <summary>Game time at which the drops were launched, in seconds.</summary>
    private float timeAtStart;

    /// <summary>How long the drops have been flying, in seconds. Advances every fixed step.</summary>
    private float flightTime;

    /// <summary>Maximum flight time of the drops, in seconds.</summary>
    private float maxFlightTime;
    private bool isFlying;

    private AcidExplosion() { }

    /// <summary>The identity matrix, because the drops are drawn directly in world space.</summary>
    protected override Matrix4x4 LocalToWorld => Matrix4x4.Identity;

    /// <summary>Creates an acid splash. Call <see cref="Explode"/> to launch the drops.</summary>
    /// <param name="position">Point of impact.</param>
    /// <param name="onGround">Whether the arrow has hit the ground, which adds a puddle.</param>
    public static AcidExplosion Create(Vector3 position, bool onGround) =>
        new SceneObject(nameof(AcidExplosion)) { Position = position }.Add(new AcidExplosion { puddle = onGround ? FitPuddle(position.XY()) : default });

    /// <summary>Launches drops of acid in a fan around the direction in which the arrow would bounce off.</summary>
    /// <param name="count">Number of drops.</param>
    /// <param name="seconds">Maximum flight time, in seconds.</param>
    /// <param name="damage">Damage that each drop does if it hits a bird.</param>
    /// <param name="speed">Launch speed of the drops, in the same unit as <see cref="ArrowController.GetSpeed"/>.</param>
    /// <param name="incoming">Direction in which the arrow was flying.</param>
    /// <param name="normal">Normal of the surface that the arrow has hit.</param>
    /// <param name="acid">Status effect for the first shield that a drop hits.</param>
    public void Explode(int count, float seconds, float damage, float speed, Vector2 incoming, Vector2 normal, AcidPostEffect acid)
    {
        effect = acid;
        clotDamage = damage;
        timeAtStart = Time.Now;
        maxFlightTime = seconds;
        isFlying = true;
        ActorsCounter.I.Add(this);

        var mirrored = Vector2.Reflect(incoming, normal);
        float centerAngle = MathF.Atan2(mirrored.Y, mirrored.X);
        float spread = MathF.PI - 2 * MathF.Acos(Vector2.Dot(mirrored, normal).Saturate());
        for (int i = 1; i <= count; i++)
        {
            float angle = centerAngle + spread * ((float)i / (count + 1) - 0.5f);
            clots.Add(new(Transform.Position.XY() + normal * Gap, speed, angle));
        }
    }

    protected override void OnFixedStep()
    {
        if (!isFlying) return;

        flightTime += Time.FixedDelta;
        foreach (var clot in clots)
            if (clot.LandingTime is null && clot.Fly(flightTime, out var hit)) Splash(hit);

        if (flightTime < maxFlightTime && clots.Exists(static clot => clot.LandingTime is null)) return;
        clots.RemoveAll(static clot => clot.LandingTime is null);
        StopFlying();
    }

    protected override void OnFrame()
    {
        if (!isFlying && Time.Now - timeAtStart > PuddleTime + PuddleGrowTime) Object.Destroy();
    }

    protected override void OnDisabled() => StopFlying();

    protected override void Draw(Paper paper)
    {
        float age = Time.Now - timeAtStart;
        float puddleScale = Ease.Out((age / PuddleGrowTime).Saturate()) * (1 - ((age - PuddleTime) / PuddleGrowTime).Saturate());
        if (puddle.HalfWidth > 0)
            Impact.Puddle(paper, puddle.Center.ToCanvas(), puddle.HalfWidth * Style.WorldUnit * puddleScale);
        foreach (var clot in clots)
        {
            float splashProgress = clot.LandingTime is { } landedAt ? (Time.Now - landedAt) / SplashTime : 0;
            if (splashProgress < 1)
                Impact.AcidDrop(paper, clot.Position.ToCanvas(), new(clot.Direction.X, -clot.Direction.Y), ClotRadius, splashProgress);
        }
    }

    /// <summary>Returns the centre and half-width of a puddle around the given point. The puddle ends at the edge of the ground.</summary>
    private static (Vector2 Center, float HalfWidth) FitPuddle(Vector2 at)
    {
        var (left, right) = GroundExtent.Find(at, PuddleHalfWidth);
        return (at + new Vector2((right - left) / 2, 0), (left + right) / 2);
    }

    /// <summary>Applies the effect of a drop that has hit something: corrodes the first shield, or damages a bird.</summary>
    private void Splash(Hit hit)
    {
        if (!ActorsCounter.MayDealDamage(this)) return;

        if (hit.IsLayer(GameLayers.Shield) && !effect.HasBeenAdded)
            GameUtils.GetDamageTarget(hit)?.TakeHit(default, new(hit.Point, default, 0, DamageKind.Acid), null, effect);
        else if (hit.IsLayer(GameLayers.BirdAndRT))
            GameUtils.GetDamageTarget(hit)?.TakeHit(new Damage(clotDamage), new(hit.Point, default, 0, DamageKind.AcidClot), null, null);
    }

    private void StopFlying()
    {
        isFlying = false;
        ActorsCounter.RemoveIfPresent(this);
    }
}
