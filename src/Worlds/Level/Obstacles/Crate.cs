using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A wooden crate that hangs from a cord. The first hit cracks it, and the second one breaks it.</summary>
public sealed class Crate : DestroyableObstacle
{
    /// <summary>Half the width of the crate, in canvas units.</summary>
    private const float HalfWidth = 46;

    /// <summary>How long the planks of a broken crate remain visible, in seconds.</summary>
    private const float BurstTime = 0.6f;

    /// <summary>How long the two halves of a crate remain visible after a sword arrow has cut it, in seconds.</summary>
    private const float FallTime = 0.9f;

    private bool isCracked;

    public static SceneObject Build(Transform? parent)
    {
        var crate = new SceneObject(nameof(Crate), parent) { Layer = GameLayers.Obstacle };
        crate.Add(new BoxCollider { Size = new(2 * HalfWidth / Style.WorldUnit) });
        crate.Add(new ObstacleDestroyLogic { MinHealth = 2, MaxHealth = 2 });
        crate.Add<VisualReactor>();
        crate.Add(new View { Crate = crate.Add<Crate>() });
        return crate;
    }

    protected override void OnDamaged() => isCracked = true;

    protected override void OnBroken()
    {
        SoundManager.PlaySound("ShieldDestroy", Transform.Position);
        if (LastHit.Source == DamageKind.Sword)
        {
            FallInHalves();
        }
        else
        {
            TimedDrawing.Show(
                Transform.Position, BurstTime, static (paper, progress) => Look.Obstacles.Planks(paper, default, HalfWidth, progress), order: 0);
        }
        base.OnBroken();
    }

    /// <summary>Shows the crate falling in two halves, cut along the direction of the sword arrow.</summary>
    private void FallInHalves()
    {
        float cutAngle = MathF.Atan2(LastHit.ForceDirection.Y, LastHit.ForceDirection.X).ToDegrees();
        float crack = isCracked ? 1 : 0;
        TimedDrawing.Show(Transform.Position, FallTime, (paper, progress) => Impact.Halves(
            paper, default, cutAngle, 4 + 60 * progress, () => Look.Obstacles.Crate(paper, default, HalfWidth, crack), progress), order: 0);
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Length of the cord, in canvas units. Long enough to keep its upper end out of view.</summary>
        private const float CordLength = 2000;

        /// <summary>How long the crate takes to grow when it appears, in seconds.</summary>
        private const float GrowTime = 0.4f;

        /// <summary>Current size as a fraction of the full size.</summary>
        private float scale;

        public required Crate Crate { get; init; }

        protected override void OnFrame() => scale = Math.Min(1, scale + Time.Delta / GrowTime);

        protected override void Draw(Paper paper)
        {
            bool hasCord = !Crate.IsBroken && Crate.Spot is not { HasTrolley: true };
            if (hasCord) paper.Line(new(0, -HalfWidth), new(0, -CordLength), 2.5f, paper.World.Tone(4));
            float visibleScale = MathF.Max(0.01f, Ease.Out(scale));
            paper.Canvas.Scale(visibleScale, visibleScale, 0, -HalfWidth); // the crate grows down from the cord
            Get<VisualReactor>()!.Draw(
                paper, static () => Shape.Box(-HalfWidth, -HalfWidth, 2 * HalfWidth, 2 * HalfWidth),
                () => Look.Obstacles.Crate(paper, default, HalfWidth, Crate.isCracked ? 1 : 0));
        }
    }
}
