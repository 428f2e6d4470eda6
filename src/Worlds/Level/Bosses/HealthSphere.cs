using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A floating sphere that contains some of an archer's health. When an arrow hits the sphere, the archer loses this health.
/// </summary>
public sealed class HealthSphere : BaseObstacle
{
    /// <summary>Radius of the sphere, in canvas units.</summary>
    private const float Radius = 30;

    /// <summary>Maximum distance that the sphere floats up or down from its position, in world units.</summary>
    private const float SwayHeight = 0.12f;

    private Archer archer = null!;
    private int value;

    public override bool DestroysArrow => true;

    /// <summary>Creates a sphere that contains some of the given archer's health.</summary>
    /// <param name="layout">Parent transform of the sphere.</param>
    /// <param name="position">Position of the sphere, in world coordinates.</param>
    /// <param name="archer">The archer whose health the sphere contains.</param>
    /// <param name="value">Amount of health in the sphere. Rounded up to a whole number.</param>
    public static HealthSphere Create(Transform layout, Vector2 position, Archer archer, float value)
    {
        var sphere = new SceneObject(nameof(HealthSphere), layout) { Layer = GameLayers.Obstacle };
        sphere.Transform.Position = position.To_XYz(0);
        sphere.Add(new CircleCollider { Radius = Radius / Style.WorldUnit });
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
            paper, new(0, SwayHeight * Style.WorldUnit * MathF.Sin(2 * Time.WrappedNow + Sphere.Id)), Radius, Sphere.value, Sphere.archer.Team);
    }
}
