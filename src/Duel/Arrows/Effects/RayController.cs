using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// A laser arrow's strike. Two beams fall from the sky on either side of the impact point, move towards each other and hit everything in
/// their way. They advance in fixed steps, so their hits don't depend on the frame rate.
/// </summary>
public sealed class RayController : PaperDrawable
{
    private const string Sound = "LaserEffect";

    /// <summary>When the beams start to fall, in seconds after the arrow's impact.</summary>
    private const float FallTime = 0.1f;

    /// <summary>When the beams reach the ground, in seconds after the arrow's impact.</summary>
    private const float ImpactTime = 0.38f;

    /// <summary>When the beams start to move towards each other, in seconds after the arrow's impact.</summary>
    private const float SweepTime = 0.58f;

    /// <summary>When the beams meet and start to get thinner, in seconds after the arrow's impact.</summary>
    private const float MeetTime = 0.92f;

    /// <summary>When the beams have disappeared and the turn can continue, in seconds after the arrow's impact.</summary>
    private const float VanishTime = 1.12f;

    /// <summary>When the ground has stopped glowing, in seconds after the arrow's impact.</summary>
    private const float EndTime = 2;

    /// <summary>Height above the ground from which the lower ends of the beams start to fall, in world units.</summary>
    private const float FallHeight = 5;

    /// <summary>Distance from the top of the play area down to where the beams start to do damage, in world units.</summary>
    private const float TopMargin = 0.5f;

    /// <summary>
    /// Maximum distance behind an archer at which a strike still delays the next turn, in world units. Strikes between the archers always
    /// do.
    /// </summary>
    private const float ArcherMargin = 1;

    /// <summary>Maximum extent of the ground glow on each side of the impact point, in world units. The glow stops at ledges.</summary>
    private const float MaxGlowDistance = 1.1f;

    /// <summary>Amplitude of the camera shake, in world units.</summary>
    private const float ShakeAmount = 0.04f;

    /// <summary>Fade-out speed of the sound, as a fraction of full volume per second.</summary>
    private const float SoundFadeRate = 5;

    /// <summary>Width of one beam, in canvas units. After the beams have met, they are drawn as one beam of twice this width.</summary>
    private const float Width = 46;

    private Ray left = null!;
    private Ray right = null!;
    private bool isShaking;

    /// <summary>Initial horizontal distance of each beam from the impact point, in world units.</summary>
    private float startDistance;

    /// <summary>Time since the arrow's impact, in seconds. Advances every fixed step.</summary>
    private float time;

    /// <summary>Game time of the arrow's impact, in seconds.</summary>
    private float landingTime;

    /// <summary>Extent of the ground glow on each side of the impact point, in canvas units.</summary>
    private float glowDistance;

    private RayController() => SortingOrder = 1;

    /// <summary>Identity matrix, because the beams are drawn in world space.</summary>
    protected override Matrix4x4 LocalToWorld => Matrix4x4.Identity;

    /// <summary>X coordinate at which the beams meet, in world space.</summary>
    private float CenterX => Transform.Position.X;

    /// <summary>Creates a laser strike. Call <see cref="Setup"/> to start it.</summary>
    /// <param name="position">Impact point of the arrow.</param>
    public static RayController Create(Vector2 position) =>
        new SceneObject(nameof(RayController)) { Position = position.To_XYz(0) }.Add(new RayController());

    /// <summary>Returns the damage that each of the two beams deals to an archer or a shield.</summary>
    public static float GetArcherDamage(float damage, float bowDamage) => MathF.Round((damage + bowDamage) / 2);

    /// <summary>Starts the laser strike.</summary>
    /// <param name="laser">Laser settings, including the beams' initial distance from the impact point and their push force.</param>
    /// <param name="damage">Damage to birds and obstacles, which isn't increased by the bow.</param>
    /// <param name="bowDamage">Bow damage, only added for archers and shields.</param>
    /// <param name="random">Random number generator for the push force.</param>
    public void Setup(Laser laser, float damage, float bowDamage, Random random)
    {
        startDistance = laser.Radius;
        landingTime = Time.Now;
        float archerDamage = GetArcherDamage(damage, bowDamage);
        left = new(laser, damage, archerDamage, CenterX, 1, random);
        right = new(laser, damage, archerDamage, CenterX, -1, random);

        float leftmost = RoundController.I.GetArcher(Side.Left, 0).Body.Position.X - ArcherMargin;
        float rightmost = RoundController.I.GetArcher(Side.Right, 0).Body.Position.X + ArcherMargin;
        if (CenterX - startDistance < rightmost && CenterX + startDistance > leftmost) ActorsCounter.I.Add(this);
    }

    protected override void OnFixedStep()
    {
        float previousTime = time;
        time += Time.FixedDelta;

        if (HasReached(FallTime))
        {
            SoundManager.PlayOwnedSound(this, Sound, position: Transform.Position);
            MoveBeams(startDistance);
        }
        if (HasReached(ImpactTime))
        {
            Scan();
            isShaking = true;
            RoundCamera.I.Shake.ShakeContinuously(ShakeAmount);
        }
        if (time > SweepTime && previousTime < MeetTime)
        {
            MoveBeams(startDistance * (1 - (time - SweepTime) / (MeetTime - SweepTime)).Saturate());
            Scan();
        }
        if (HasReached(MeetTime))
        {
            StopShaking();
            var (toLeft, toRight) = GroundExtent.Find(left.GroundPoint, MaxGlowDistance);
            glowDistance = MathF.Min(toLeft, toRight) * Style.WorldUnit;
        }
        if (HasReached(VanishTime)) ActorsCounter.RemoveIfPresent(this);

        bool HasReached(float moment) => previousTime < moment && time >= moment;
    }

    protected override void OnFrame()
    {
        if (time > EndTime) Object.Destroy();
    }

    protected override void OnDisabled()
    {
        StopShaking();
        ActorsCounter.RemoveIfPresent(this);
    }

    protected override void Draw(Paper paper)
    {
        float elapsed = Time.Now - landingTime;
        if (elapsed < FallTime || time < FallTime) return;

        float ceiling = -RoundCamera.I.PlayRect.Top * Style.WorldUnit;
        if (elapsed < MeetTime)
        {
            float height = FallHeight * (1 - Progress(FallTime, ImpactTime));
            float width = elapsed < SweepTime ? Width * 0.6f : Width * float.Lerp(0.6f, 1, Progress(SweepTime, MeetTime));
            foreach (var ray in (ReadOnlySpan<Ray>)[left, right])
            {
                var bottom = (ray.EndPoint + new Vector2(0, height)).ToCanvas();
                Impact.Beam(paper, bottom, width, ceiling, elapsed, melts: height == 0 && ray.EndPoint == ray.GroundPoint);
            }
        }
        else if (elapsed < VanishTime)
        {
            Impact.Beam(paper, left.EndPoint.ToCanvas(), 2 * Width * (1 - Progress(MeetTime, VanishTime)), ceiling, elapsed, melts: true);
        }

        if (elapsed >= MeetTime)
            Impact.GroundGlow(paper, left.GroundPoint.ToCanvas(), glowDistance * (1 - Ease.In(Progress(MeetTime, EndTime))));

        float Progress(float start, float end) => ((elapsed - start) / (end - start)).Saturate();
    }

    /// <summary>Moves both beams to the given distance from the impact point.</summary>
    /// <param name="distance">Horizontal distance of each beam from the impact point, in world units.</param>
    private void MoveBeams(float distance)
    {
        float ceiling = RoundCamera.I.PlayRect.Top - TopMargin;
        left.MoveTo(new(CenterX - distance, ceiling));
        right.MoveTo(new(CenterX + distance, ceiling));
    }

    /// <summary>
    /// Damages everything that the beams have swept over since the previous call. Once a beam has hit an archer, shields are ignored,
    /// because the archer drops theirs.
    /// </summary>
    private void Scan()
    {
        if (!ActorsCounter.MayDealDamage(this)) return;
        bool hasShield = !left.HasHitArcher && !right.HasHitArcher;
        left.Scan(hasShield);
        right.Scan(hasShield);
    }

    /// <summary>Stops the sound and the camera shake, and unlocks the camera.</summary>
    private void StopShaking()
    {
        if (!isShaking) return;
        isShaking = false;
        SoundManager.FadeOutOwnedSound(this, Sound, SoundFadeRate);
        if (!RoundCamera.Exists) return;
        RoundCamera.I.Shake.Stop();
        RoundCamera.I.Behavior.IsLocked = false;
    }
}
