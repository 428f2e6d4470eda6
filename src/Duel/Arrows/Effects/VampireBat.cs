using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A bat that flies back to the shooter and bites them if their vampire arrow hasn't hit an archer.</summary>
public sealed class VampireBat : PaperDrawable
{
    /// <summary>Duration of the flight back to the shooter, in seconds.</summary>
    private const float FlightTime = 0.8f;

    /// <summary>How long the bat rises and turns round before it flies back to the shooter, in seconds.</summary>
    private const float TurnTime = 0.35f;

    /// <summary>How high the bat rises above the straight line to its target, in world units.</summary>
    private const float Rise = 1.3f;

    /// <summary>Amplitude of the bat's up-and-down flutter, in world units.</summary>
    private const float Flutter = 0.18f;

    private Archer prey = null!;
    private PartDamageReceiver targetPart = null!;
    private Vector2 start;
    private float damage, force, time;
    private bool isFlying;

    private VampireBat() => SortingOrder = 1;

    /// <summary>Creates a bat that flies back to the shooter.</summary>
    /// <param name="from">Start position.</param>
    /// <param name="shooter">The archer to bite.</param>
    /// <param name="damage">Damage of the bite.</param>
    /// <param name="force">Impact force of the bite.</param>
    /// <param name="random">Random number generator that picks the body part to bite.</param>
    public static void Send(Vector2 from, Archer shooter, float damage, float force, Random random)
    {
        var parts = shooter.Body.Stuff.PartReceivers;
        var batObject = new SceneObject(nameof(VampireBat)) { Position = from.To_XYz(0) };
        batObject.Add<FixedStepInterpolation>();
        var bat = batObject.Add(new VampireBat
        {
            start = from,
            prey = shooter,
            targetPart = parts[random.Next(parts.Count)],
            damage = damage,
            force = force,
            isFlying = true,
        });
        ActorsCounter.I.Add(bat);
    }

    protected override void OnFixedStep()
    {
        if (!isFlying) return;
        time += Time.FixedDelta;

        float progress = Ease.In(((time - TurnTime) / FlightTime).Saturate());
        float rise = Ease.OutQuad((time / TurnTime).Saturate());
        var target = targetPart.Transform.Position.XY();
        float height = Rise * rise * (1 - progress) + Flutter * MathF.Sin(time * 24) * (1 - progress);
        Transform.Position = (Vector2.Lerp(start, target, progress) + new Vector2(0, height)).To_XYz(0);
        if (time >= TurnTime + FlightTime) Bite(target);
    }

    protected override void OnDisabled() => Land();

    protected override void Draw(Paper paper)
    {
        float direction = MathF.Sign(prey.Body.Position.X - start.X);
        float turn = float.Lerp(-direction, direction, (time / TurnTime).Saturate());
        paper.Canvas.Scale(turn, 0.72f + 0.28f * MathF.Sin(Time.WrappedNow * 40));
        Arrow.Draw(paper, default, ArrowView.HalfLength, 0, ArrowKind.Vampire, hasEdge: true, pieces: Arrow.HeadPieces);
    }

    private void Bite(Vector2 at)
    {
        Land();
        if (ActorsCounter.MayDealDamage(this))
            targetPart.TakeHit(new Damage(damage), new(at, new Vector2(-prey.Body.Facing, 0), force, DamageKind.VampiricBacklash), null, null);
        Object.Destroy();
    }

    private void Land()
    {
        isFlying = false;
        ActorsCounter.RemoveIfPresent(this);
    }
}
