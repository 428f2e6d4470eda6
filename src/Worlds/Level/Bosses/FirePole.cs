using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A pillar that rises out of the ground and burns whatever touches it.</summary>
public sealed class FirePole : BaseObstacle
{
    private const float Width = 1.2f, Height = 7.4f, MoveTime = 2;
    private const float FlashTime = 0.45f, FlashSize = 110;

    private float up;

    public override bool DestroysArrow => true;

    /// <summary>It stands, or is on its way up.</summary>
    public bool IsShown { get; private set; }

    public bool IsBusy => up != (IsShown ? 1 : 0);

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

    /// <summary>One sees what becomes of it.</summary>
    public override void OnArrowHit(ArrowController arrow)
    {
        var at = arrow.Tip.Position;
        SoundManager.PlaySound("FireArrowHit", at);
        VisitorView.Show(at, FlashTime, static (paper, part) => Impact.Flash(paper, default, FlashSize, part, Element.Fire), order: 1);
        VisualParticle.Spawn(PoolController.I.FireSparks, at);
    }

    protected override SceneObject CreateHitBox()
    {
        var it = new SceneObject("Shaft", Transform) { Layer = GameLayers.Obstacle };
        it.Add(new BoxCollider { Size = new(Width, Height) });
        return it;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(new View { Pole = this });
        Place();
    }

    protected override void OnFixedStep()
    {
        if (!IsBusy) return;
        float step = Time.FixedDelta / MoveTime;
        up = (IsShown ? up + step : up - step).Saturate();
        Place();
    }

    private void Place() => HitBox.Transform.LocalPosition = new(0, (up - 0.5f) * Height, 0);

    private sealed class View : PaperDrawable
    {
        public required FirePole Pole { get; init; }

        protected override void Draw(Paper paper) => Look.Bosses.FirePole(paper, default, Width * Style.Unit, Height * Style.Unit, Pole.up, Time.Now);
    }
}
