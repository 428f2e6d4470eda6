using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Some of an archer's health, floating outside him: whoever hits it takes it away from him.</summary>
public sealed class HealthSphere : BaseObstacle
{
    private const float Radius = 30, Sway = 0.12f;

    private Archer archer = null!;
    private int value;

    public override bool DestroysArrow => true;

    /// <param name="layout">Where it belongs.</param>
    /// <param name="place">In the world.</param>
    /// <param name="archer">Whose health it is.</param>
    /// <param name="value">How much; rounded up.</param>
    public static HealthSphere Create(Transform layout, Vector2 place, Archer archer, float value)
    {
        var sphere = new SceneObject(nameof(HealthSphere), layout) { Layer = GameLayers.Obstacle };
        sphere.Transform.Position = place.To_XYz(0);
        sphere.Add(new CircleCollider { Radius = Radius / Style.Unit });
        var made = sphere.Add(new HealthSphere { archer = archer, value = (int)MathF.Ceiling(value) });
        sphere.Add(new View { Sphere = made });
        return made;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        archer.Notifier.DealDamage(value, data, BodyPart.None, -1);
        Object.Destroy();
        return value;
    }

    private sealed class View : PaperDrawable
    {
        public required HealthSphere Sphere { get; init; }

        protected override void Draw(Paper paper) => Look.Bosses.HealthSphere(
            paper, new(0, Sway * Style.Unit * MathF.Sin(2 * Time.Now + Sphere.Id)), Radius, Sphere.value, Sphere.archer.Team);
    }
}
