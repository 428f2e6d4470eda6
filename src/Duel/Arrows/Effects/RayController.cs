using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// The strike of a laser arrow: two beams fall from the sky on both sides of the arrow and close in on it. They hit everything in their
/// way. The strike advances in fixed updates, so that it is the same at any frame rate.
/// </summary>
public sealed class RayController : PaperDrawable
{
    private const string Sound = "LaserEffect";

    /// <summary>When the beams begin to fall, in seconds after the arrow has landed.</summary>
    private const float Falls = 0.1f;

    /// <summary>When the beams reach the ground, in seconds after the arrow has landed.</summary>
    private const float Stands = 0.38f;

    /// <summary>When the beams begin to move towards each other, in seconds after the arrow has landed.</summary>
    private const float Sweeps = 0.58f;

    /// <summary>When the beams meet and begin to get thinner, in seconds after the arrow has landed.</summary>
    private const float Thins = 0.92f;

    /// <summary>When the beams have disappeared and the turn can continue, in seconds after the arrow has landed.</summary>
    private const float Cools = 1.12f;

    /// <summary>When the ground has stopped glowing, in seconds after the arrow has landed.</summary>
    private const float Ends = 2;

    /// <summary>Height above the ground at which the beams become visible, in world units.</summary>
    private const float FallHeight = 5;

    /// <summary>Distance between the top of the play area and the upper end of the beams, in world units.</summary>
    private const float BelowCeiling = 0.5f;

    /// <summary>
    /// Distance behind an archer up to which the turn still waits for a strike, in world units. The turn always waits for a strike between
    /// the archers.
    /// </summary>
    private const float Reach = 1;

    /// <summary>How far the ground glows to each side, in world units. Less if the ground is narrower.</summary>
    private const float GlowReach = 1.1f;

    /// <summary>Strength of the camera shake, in world units.</summary>
    private const float Trembling = 0.04f;

    /// <summary>How much the volume decreases per second when the sound fades out.</summary>
    private const float FadeRate = 5;

    /// <summary>Width of one beam, in canvas units. After the beams have met, they are drawn as one beam of twice this width.</summary>
    private const float Width = 46;

    private Ray left = null!;
    private Ray right = null!;
    private bool isTrembling;

    /// <summary>Distance from the centre at which the beams come down, in world units.</summary>
    private float radius;

    /// <summary>Time since the arrow landed, in seconds, counted in fixed updates.</summary>
    private float time;

    /// <summary>When the arrow landed, in game time.</summary>
    private float seenSince;

    /// <summary>How far the ground glows to each side, in canvas units.</summary>
    private float room;

    private RayController() => SortingOrder = 1;

    /// <summary>The plane of the drawing. The beams are drawn in world coordinates.</summary>
    protected override Matrix4x4 Plane => Matrix4x4.Identity;

    /// <summary>X coordinate at which the beams meet.</summary>
    private float Middle => Transform.Position.X;

    /// <summary>Creates a strike. Call <see cref="Setup"/> next.</summary>
    /// <param name="position">Where the arrow has landed.</param>
    public static RayController Create(Vector2 position) =>
        new SceneObject(nameof(RayController)) { Position = position.To_XYz(0) }.Add(new RayController());

    /// <summary>Returns the damage that each of the two beams does to an archer or a shield.</summary>
    public static float GetArcherDamage(float damage, float bowDamage) => MathF.Round((damage + bowDamage) / 2);

    /// <summary>Initialises a new strike.</summary>
    /// <param name="laser">Contains the initial distance of the beams and the push force.</param>
    /// <param name="damage">Damage to birds and obstacles.</param>
    /// <param name="bowDamage">Damage of the shooter's bow. Only affects archers and shields.</param>
    /// <param name="random">Random number generator for the push force.</param>
    public void Setup(Laser laser, float damage, float bowDamage, Random random)
    {
        radius = laser.Radius;
        seenSince = Time.Now;
        float archerDamage = GetArcherDamage(damage, bowDamage);
        left = new(laser, damage, archerDamage, Middle, 1, random);
        right = new(laser, damage, archerDamage, Middle, -1, random);

        float leftmost = RoundController.I.GetArcher(Side.Left, 0).Body.Position.X - Reach;
        float rightmost = RoundController.I.GetArcher(Side.Right, 0).Body.Position.X + Reach;
        if (Middle - radius < rightmost && Middle + radius > leftmost) ActorsCounter.I.Add(this);
    }

    protected override void OnFixedStep()
    {
        float previousTime = time;
        time += Time.FixedDelta;

        if (HasReached(Falls))
        {
            SoundManager.PlayOwnedSound(this, Sound, position: Transform.Position);
            Place(radius);
        }
        if (HasReached(Stands))
        {
            Scan();
            isTrembling = true;
            RoundCamera.I.Shake.ShakeContinuously(Trembling);
        }
        if (time > Sweeps && previousTime < Thins)
        {
            Place(radius * (1 - (time - Sweeps) / (Thins - Sweeps)).Saturate());
            Scan();
        }
        if (HasReached(Thins))
        {
            Calm();
            var (toLeft, toRight) = GroundExtent.Find(left.Ground, GlowReach);
            room = MathF.Min(toLeft, toRight) * Style.Unit;
        }
        if (HasReached(Cools)) ActorsCounter.Leave(this);

        bool HasReached(float moment) => previousTime < moment && time >= moment;
    }

    protected override void OnFrame()
    {
        if (time > Ends) Object.Destroy();
    }

    protected override void OnDisabled()
    {
        Calm();
        ActorsCounter.Leave(this);
    }

    protected override void Draw(Paper paper)
    {
        float elapsed = Time.Now - seenSince;
        if (elapsed < Falls || time < Falls) return;

        float ceiling = -RoundCamera.I.PlayRect.Top * Style.Unit;
        if (elapsed < Thins)
        {
            float height = FallHeight * (1 - Progress(Falls, Stands));
            float width = elapsed < Sweeps ? Width * 0.6f : Width * float.Lerp(0.6f, 1, Progress(Sweeps, Thins));
            foreach (var ray in (ReadOnlySpan<Ray>)[left, right])
            {
                var bottom = (ray.Foot + new Vector2(0, height)).OnCanvas();
                Impact.Beam(paper, bottom, width, ceiling, elapsed, melts: height == 0 && ray.Foot == ray.Ground);
            }
        }
        else if (elapsed < Cools)
        {
            Impact.Beam(paper, left.Foot.OnCanvas(), 2 * Width * (1 - Progress(Thins, Cools)), ceiling, elapsed, melts: true);
        }

        if (elapsed >= Thins) Impact.Melt(paper, left.Ground.OnCanvas(), room * (1 - Ease.In(Progress(Thins, Ends))));

        float Progress(float start, float end) => ((elapsed - start) / (end - start)).Saturate();
    }

    /// <summary>Moves both beams.</summary>
    /// <param name="away">Distance of each beam from the centre, in world units.</param>
    private void Place(float away)
    {
        float ceiling = RoundCamera.I.PlayRect.Top - BelowCeiling;
        left.MoveTo(new(Middle - away, ceiling));
        right.MoveTo(new(Middle + away, ceiling));
    }

    /// <summary>
    /// Hits everything that the beams have passed. Shields are no longer hit once the archer has been hit and drops the shield.
    /// </summary>
    private void Scan()
    {
        if (!ActorsCounter.Counts(this)) return;
        bool hasShield = !left.HasHitArcher && !right.HasHitArcher;
        left.Scan(hasShield);
        right.Scan(hasShield);
    }

    /// <summary>Stops the sound and the camera shake, and unlocks the camera.</summary>
    private void Calm()
    {
        if (!isTrembling) return;
        isTrembling = false;
        SoundManager.FadeOutOwnedSound(this, Sound, FadeRate);
        if (!RoundCamera.Exists) return;
        RoundCamera.I.Shake.Stop();
        RoundCamera.I.Behavior.IsLocked = false;
    }
}
