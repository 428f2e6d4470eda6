using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A burning pillar that rises out of the ground. Arrows that hit it are destroyed.</summary>
public sealed class FirePole : BaseObstacle
{
    /// <summary>Width of the pillar, in world units.</summary>
    private const float Width = 1.2f;

    /// <summary>Height of the pillar, in world units.</summary>
    private const float Height = 7.4f;

    /// <summary>How long the pillar takes to rise or sink, in seconds.</summary>
    private const float MoveTime = 2;

    /// <summary>Duration of the flash when an arrow hits the pillar, in seconds.</summary>
    private const float FlashTime = 0.45f;

    /// <summary>Size of the flash, in canvas units.</summary>
    private const float FlashSize = 110;

    /// <summary>How far the pillar has risen, from 0 (underground) to 1 (full height).</summary>
    private float riseProgress;

    public override bool DestroysArrow => true;

    /// <summary>Whether the pillar is raised or rising.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Whether the pillar is rising or sinking.</summary>
    public bool IsBusy => riseProgress != (IsShown ? 1 : 0);

    public static FirePole Create(Transform layout, float x, float y)
    {
        var pole = new SceneObject(nameof(FirePole), layout);
        pole.Transform.LocalPosition = new(x, y, 0);
        return pole.Add<FirePole>();
    }

    public void Show() => IsShown = true;

    public void Hide() => IsShown = false;

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (arrow is not null) OnArrowHit(arrow);
        return damage.Base;
    }

    /// <summary>Shows a flash and sparks where the arrow has hit the pillar.</summary>
    public override void OnArrowHit(ArrowController arrow)
    {
        var position = arrow.Tip.Position;
        SoundManager.PlaySound("FireArrowHit", position);
        TimedDrawing.Show(position, FlashTime, static (paper, progress) => Impact.Flash(paper, default, FlashSize, progress, Element.Fire), order: 1);
        VisualParticle.SpawnToward(PoolController.I.FireSparks, position.XY(), -arrow.Transform.Right.XY());
    }

    protected override SceneObject CreateHitBox()
    {
        var shaft = new SceneObject("Shaft", Transform) { Layer = GameLayers.Obstacle };
        shaft.Add(new BoxCollider { Size = new(Width, Height) });
        return shaft;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(new View { Pole = this });
        MoveHitBox();
    }

    protected override void OnFixedStep()
    {
        if (!IsBusy) return;
        float step = Time.FixedDelta / MoveTime;
        riseProgress = (IsShown ? riseProgress + step : riseProgress - step).Saturate();
        MoveHitBox();
    }

    /// <summary>Moves the hit box up or down with the pillar.</summary>
    private void MoveHitBox() => HitBox.Transform.LocalPosition = new(0, (riseProgress - 0.5f) * Height, 0);

    private sealed class View : PaperDrawable
    {
        public required FirePole Pole { get; init; }

        protected override void Draw(Paper paper) =>
            Look.Bosses.FirePole(paper, default, Width * Style.WorldUnit, Height * Style.WorldUnit, Pole.riseProgress, Time.WrappedNow);
    }
}
