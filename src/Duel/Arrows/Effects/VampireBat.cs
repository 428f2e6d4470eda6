using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>The head of a vampire arrow that has found nobody: it flies back to who has shot it, and bites.</summary>
public sealed class VampireBat : PaperDrawable
{
    /// <summary>Seconds of its way, and in which it flutters up and looks round first.</summary>
    private const float FlightTime = 0.8f, TurnTime = 0.35f;

    /// <summary>So high it flies above the straight line.</summary>
    private const float Rise = 1.3f, Flutter = 0.18f;

    private Archer prey = null!;
    private PartDamageReceiver part = null!;
    private Vector2 start;
    private float damage, force, time;
    private bool isFlying;

    private VampireBat() => SortingOrder = 1;

    /// <param name="from">Where it lets go of its arrow.</param>
    /// <param name="shooter">Whom it bites.</param>
    /// <param name="damage">Of the bite.</param>
    /// <param name="force">How hard it meets him.</param>
    /// <param name="random">Says where.</param>
    public static void Send(Vector2 from, Archer shooter, float damage, float force, Random random)
    {
        var parts = shooter.Body.Stuff.PartReceivers;
        var it = new SceneObject(nameof(VampireBat)) { Position = from.To_XYz(0) };
        it.Add<FixedStepInterpolation>();
        var bat = it.Add(new VampireBat { start = from, prey = shooter, part = parts[random.Next(parts.Count)], damage = damage, force = force, isFlying = true });
        ActorsCounter.I.Add(bat);
    }

    protected override void OnFixedStep()
    {
        if (!isFlying) return;
        time += Time.FixedDelta;
        float way = Ease.In(((time - TurnTime) / FlightTime).Saturate()), up = Ease.OutSquare((time / TurnTime).Saturate());
        var target = part.Transform.Position.XY();
        Transform.Position = (Vector2.Lerp(start, target, way) + new Vector2(0, Rise * up * (1 - way) + Flutter * MathF.Sin(time * 24) * (1 - way))).To_XYz(0);
        if (time >= TurnTime + FlightTime) Bite(target);
    }

    protected override void OnDisabled() => Land();

    protected override void Draw(Paper paper)
    {
        float left = MathF.Sign(prey.Body.Position.X - start.X), turned = float.Lerp(-left, left, (time / TurnTime).Saturate());
        paper.Canvas.Scale(turned, 0.72f + 0.28f * MathF.Sin(Time.Now * 40));
        Arrow.Draw(paper, default, ArrowView.Half, 0, ArrowKind.Vampire, edge: true, pieces: Arrow.Tip);
    }

    private void Bite(Vector2 at)
    {
        Land();
        if (ActorsCounter.Counts(this)) part.TakeHit(new Damage(damage), new(at, new Vector2(-prey.Body.Facing, 0), force, DamageKind.VampiricBacklash), null, null);
        Object.Destroy();
    }

    private void Land()
    {
        isFlying = false;
        ActorsCounter.Leave(this);
    }
}
