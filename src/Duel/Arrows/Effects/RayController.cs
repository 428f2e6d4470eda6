using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Two beams from the sky, which come down on both sides of where a laser arrow has landed and close on that place. Whatever is under them feels it. They move in
/// fixed steps.
/// </summary>
public sealed class RayController : PaperDrawable
{
    private const string Sound = "LaserEffect";

    /// <summary>
    /// Seconds after the arrow has landed. At first nothing; then the beams fall, stand, close on each other, grow thin; and the ground cools.
    /// </summary>
    private const float Falls = 0.1f, Stands = 0.38f, Sweeps = 0.58f, Thins = 0.92f, Cools = 1.12f, Ends = 2;

    /// <summary>So high above the ground they begin to fall.</summary>
    private const float FallHeight = 5;

    /// <summary>They look for the ground from so far below the ceiling.</summary>
    private const float BelowCeiling = 0.5f;

    /// <summary>The turn waits for them if an archer is so near.</summary>
    private const float Reach = 1;

    /// <summary>So far the ground glows in the end, if there is so much of it.</summary>
    private const float GlowReach = 1.1f;

    private const float Trembling = 0.04f, FadeRate = 5;

    /// <summary>Of one beam in canvas units; together they have twice as much.</summary>
    private const float Width = 46;

    private Ray left = null!, right = null!;
    private float radius, time, seenSince, room;
    private bool isTrembling;

    private RayController() => SortingOrder = 1;

    /// <summary>Beams are drawn in the space of the world.</summary>
    protected override Matrix4x4 Plane => Matrix4x4.Identity;

    private float Middle => Transform.Position.X;

    /// <param name="position">Where the arrow has landed.</param>
    public static RayController Create(Vector2 position) => new SceneObject(nameof(RayController)) { Position = position.To_XYz(0) }.Add(new RayController());

    /// <summary>Archers and their shields feel so much from each beam.</summary>
    public static float GetArcherDamage(float damage, float bowDamage) => MathF.Round((damage + bowDamage) / 2);

    /// <param name="laser">How far away they come down, and how hard they push.</param>
    /// <param name="damage">To all but archers and their shields.</param>
    /// <param name="bowDamage">See <see cref="GetArcherDamage"/>.</param>
    /// <param name="random">For the pushes.</param>
    public void Setup(Laser laser, float damage, float bowDamage, Random random)
    {
        (radius, seenSince) = (laser.Radius, Time.Now);
        float archerDamage = GetArcherDamage(damage, bowDamage);
        (left, right) = (new(laser, damage, archerDamage, Middle, 1, random), new(laser, damage, archerDamage, Middle, -1, random));
        float leftmost = RoundController.I.GetArcher(Side.Left, 0).Body.Position.X - Reach, rightmost = RoundController.I.GetArcher(Side.Right, 0).Body.Position.X + Reach;
        if (Middle - radius < rightmost && Middle + radius > leftmost) ActorsCounter.I.Add(this);
    }

    protected override void OnFixedStep()
    {
        float before = time;
        time += Time.FixedDelta;
        if (Comes(Falls))
        {
            SoundManager.PlayOwnedSound(this, Sound, position: Transform.Position);
            Place(radius);
        }
        if (Comes(Stands))
        {
            Scan();
            isTrembling = true;
            RoundCamera.I.Shake.ShakeContinuously(Trembling);
        }
        if (time > Sweeps && before < Thins)
        {
            Place(radius * (1 - (time - Sweeps) / (Thins - Sweeps)).Saturate());
            Scan();
        }
        if (Comes(Thins))
        {
            Calm();
            var (toLeft, toRight) = GroundExtent.Find(left.Ground, GlowReach);
            room = MathF.Min(toLeft, toRight) * Style.Unit;
        }
        if (Comes(Cools)) ActorsCounter.Leave(this);

        bool Comes(float moment) => before < moment && time >= moment;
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
        float seen = Time.Now - seenSince;
        if (seen < Falls || time < Falls) return;
        float ceiling = -RoundCamera.I.PlayRect.Top * Style.Unit;
        float height = FallHeight * (1 - Part(Falls, Stands)), thickness = seen < Sweeps ? Width * 0.6f : Width * float.Lerp(0.6f, 1, Part(Sweeps, Thins));
        if (seen < Thins)
            foreach (var ray in (ReadOnlySpan<Ray>)[left, right]) Impact.Beam(paper, (ray.Foot + new Vector2(0, height)).OnCanvas(), thickness, ceiling, seen, melts: height == 0 && ray.Foot == ray.Ground);
        else if (seen < Cools) Impact.Beam(paper, left.Foot.OnCanvas(), 2 * Width * (1 - Part(Thins, Cools)), ceiling, seen, melts: true);
        if (seen >= Thins) Impact.Melt(paper, left.Ground.OnCanvas(), room * (1 - Ease.In(Part(Thins, Ends))));

        float Part(float from, float to) => ((seen - from) / (to - from)).Saturate();
    }

    /// <param name="away">Each beam from the middle.</param>
    private void Place(float away)
    {
        float ceiling = RoundCamera.I.PlayRect.Top - BelowCeiling;
        left.MoveTo(new(Middle - away, ceiling));
        right.MoveTo(new(Middle + away, ceiling));
    }

    /// <summary>Once they have found him, he lets go of his shield.</summary>
    private void Scan()
    {
        if (!ActorsCounter.Counts(this)) return;
        bool hasShield = !left.HasHitArcher && !right.HasHitArcher;
        left.Scan(hasShield);
        right.Scan(hasShield);
    }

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
