using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>An indestructible rock that floats in the air.</summary>
public sealed class SolidBox : DestroyableObstacle
{
    /// <summary>Radius of the rock, in canvas units.</summary>
    private const float Radius = 50;

    public static SceneObject Build(Transform? parent)
    {
        var rock = new SceneObject(nameof(SolidBox), parent) { Layer = GameLayers.Obstacle };
        rock.Add(new CircleCollider { Radius = Radius * 0.94f / Style.WorldUnit });
        rock.Add(new ObstacleDestroyLogic { IsDisabled = true });
        rock.Add<SolidBox>();
        rock.Add(new View());
        return rock;
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Maximum tilt to each side, in degrees.</summary>
        private const float MaxTilt = 9;

        /// <summary>Angular frequency of the swaying, in radians per second.</summary>
        private const float SwayRate = 0.5f;

        protected override void Draw(Paper paper) => Look.Obstacles.Rock(paper, default, Radius, MaxTilt * MathF.Sin(Time.WrappedNow * SwayRate));
    }
}
