using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A wooden box that hangs on a thread. It cracks, and then it breaks.</summary>
public sealed class Crate : DestroyableObstacle
{
    /// <summary>Half its width, in canvas units.</summary>
    private const float Half = 46;

    private const float BurstTime = 0.6f, FallTime = 0.9f;

    private bool isCracked;

    public static SceneObject Build(Transform? parent)
    {
        var crate = new SceneObject(nameof(Crate), parent) { Layer = GameLayers.Obstacle };
        crate.Add(new BoxCollider { Size = new(2 * Half / Style.Unit) });
        crate.Add(new ObstacleDestroyLogic { MinHealth = 2, MaxHealth = 2 });
        crate.Add<VisualReactor>();
        crate.Add(new View { Crate = crate.Add<Crate>() });
        return crate;
    }

    protected override void OnDamaged() => isCracked = true;

    protected override void OnBroken()
    {
        SoundManager.PlaySound("ShieldDestroy", Transform.Position);
        if (LastHit.Source == DamageKind.Sword) FallInHalves();
        else VisitorView.Show(Transform.Position, BurstTime, static (paper, part) => Look.Obstacles.Planks(paper, default, Half, part), order: 0);
        base.OnBroken();
    }

    /// <summary>Along the way of the blade.</summary>
    private void FallInHalves()
    {
        float cut = MathF.Atan2(LastHit.ForceDirection.Y, LastHit.ForceDirection.X).ToDegrees();
        float crack = isCracked ? 1 : 0;
        VisitorView.Show(Transform.Position, FallTime, (paper, part) => Impact.Halves(
            paper, default, cut, 4 + 60 * part, () => Look.Obstacles.Crate(paper, default, Half, crack), part), order: 0);
    }

    private sealed class View : PaperDrawable
    {
        private const float ThreadLength = 2000;

        public required Crate Crate { get; init; }

        protected override void Draw(Paper paper)
        {
            if (!Crate.IsBroken && Crate.Spot is not { HasTrolley: true }) paper.Line(new(0, -Half), new(0, -ThreadLength), 2.5f, paper.World.Tone(4));
            Get<VisualReactor>()!.Draw(paper, static () => Shape.Box(-Half, -Half, 2 * Half, 2 * Half), () => Look.Obstacles.Crate(paper, default, Half, Crate.isCracked ? 1 : 0));
        }
    }
}
