using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Clots of acid that fly up where an acid arrow has landed, all the way round but where it came from, and the puddle that stays there.</summary>
public sealed class AcidExplosion : PaperDrawable
{
    private const float SplashTime = 0.35f, PuddleTime = 2.4f, PuddleGrowth = 0.25f;
    private const float PuddleHalf = 0.9f;
    private const float ClotSize = 13;

    /// <summary>Between what was hit and where they begin.</summary>
    private const float Gap = 0.02f;

    private readonly List<AcidClot> clots = [];
    private AcidPostEffect effect = null!;
    private (Vector2 Middle, float Half) puddle;
    private float clotDamage, startedAt, seenSince, lifetime;
    private bool isFlying;

    private AcidExplosion() { }

    /// <summary>Clots are drawn in the space of the world.</summary>
    protected override Matrix4x4 Plane => Matrix4x4.Identity;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    /// <param name="position">Where the arrow has landed.</param>
    /// <param name="onGround">A puddle stays there.</param>
    public static AcidExplosion Create(Vector3 position, bool onGround) =>
        new SceneObject(nameof(AcidExplosion)) { Position = position }.Add(new AcidExplosion { puddle = onGround ? FindRoom(position.XY()) : default });

    /// <param name="count">Clots.</param>
    /// <param name="seconds">How long they fly at most.</param>
    /// <param name="damage">To a bird.</param>
    /// <param name="speed">Of their launch.</param>
    /// <param name="incoming">Which way the arrow flew.</param>
    /// <param name="normal">Of what it has hit.</param>
    /// <param name="acid">For the first shield that they find.</param>
    public void Explode(int count, float seconds, float damage, float speed, Vector2 incoming, Vector2 normal, AcidPostEffect acid)
    {
        (effect, clotDamage, startedAt, seenSince, lifetime, isFlying) = (acid, damage, ShotTime, Time.Now, seconds, true);
        ActorsCounter.I.Add(this);
        var mirrored = Vector2.Reflect(incoming, normal);
        float middle = MathF.Atan2(mirrored.Y, mirrored.X), width = MathF.PI - 2 * MathF.Acos(Vector2.Dot(mirrored, normal).Saturate());
        for (int i = 1; i <= count; i++) clots.Add(new(Transform.Position.XY() + normal * Gap, speed, middle + width * ((float)i / (count + 1) - 0.5f)));
    }

    protected override void OnFixedStep()
    {
        if (!isFlying) return;
        float time = ShotTime - startedAt;
        foreach (var clot in clots)
            if (clot.LandedAt is null && clot.Fly(time, out var met)) Splash(met);
        if (time < lifetime && clots.Exists(static clot => clot.LandedAt is null)) return;
        clots.RemoveAll(static clot => clot.LandedAt is null);
        StopFlying();
    }

    protected override void OnFrame()
    {
        if (!isFlying && Time.Now - seenSince > PuddleTime + PuddleGrowth) Object.Destroy();
    }

    protected override void OnDisabled() => StopFlying();

    protected override void Draw(Paper paper)
    {
        float age = Time.Now - seenSince, grown = Ease.Out((age / PuddleGrowth).Saturate()) * (1 - ((age - PuddleTime) / PuddleGrowth).Saturate());
        if (puddle.Half > 0) Impact.Puddle(paper, puddle.Middle.OnCanvas(), puddle.Half * Style.Unit * grown);
        foreach (var clot in clots)
        {
            float gone = clot.LandedAt is { } since ? (Time.Now - since) / SplashTime : 0;
            if (gone < 1) Impact.Clot(paper, clot.Position.OnCanvas(), new(clot.Way.X, -clot.Way.Y), ClotSize, gone);
        }
    }

    /// <summary>A puddle ends where the ground does.</summary>
    private static (Vector2 Middle, float Half) FindRoom(Vector2 at)
    {
        var (left, right) = GroundExtent.Find(at, PuddleHalf);
        return (at + new Vector2((right - left) / 2, 0), (left + right) / 2);
    }

    private void Splash(Hit met)
    {
        if (!ActorsCounter.Counts(this)) return;
        if (met.IsLayer(GameLayers.Shield) && !effect.HasBeenAdded)
            GameUtils.GetDamageTarget(met)?.TakeHit(default, new(met.Point, default, 0, DamageKind.Acid), null, effect);
        else if (met.IsLayer(GameLayers.BirdAndRT))
            GameUtils.GetDamageTarget(met)?.TakeHit(new Damage(clotDamage), new(met.Point, default, 0, DamageKind.AcidClot), null, null);
    }

    private void StopFlying()
    {
        isFlying = false;
        ActorsCounter.Leave(this);
    }
}
