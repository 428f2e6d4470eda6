using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Builds the level of a battle and knows where archers and flags stand.</summary>
public sealed class LevelController : SingleBehaviour<LevelController>
{
    private float distance;

    public World World { get; private set; }

    /// <summary>Tones and scenery of the present level; without a level those of the castle.</summary>
    public static PaperWorld PaperWorld => Exists ? I.World.Paper() : PaperWorld.Castle;

    public void BuildLevelFromRoundData(NetRoundData data) => Build(data.Distance, data.World);

    /// <param name="distance">Between the archers.</param>
    /// <param name="layout">The template of its obstacles.</param>
    public void BuildLevelWithObstacles(float distance, string layout, World world) => Build(distance, world);

    public void BuildLevel(float distance, IReadOnlyList<ObstacleParams> obstacles, World world) => Build(distance, world);

    public Vector2 GetArcherPoint(Location location) => new(location.Side == Side.Left ? -distance / 2 : distance / 2, 0);

    public Vector3 GetFlagPosition(Location location) => default;

    protected override void Construct() { }

    protected override void CleanUp() { }

    private void Build(float distance, World world)
    {
        (this.distance, World) = (distance, world);
        var ground = new SceneObject("Ground") { Layer = GameLayers.Geometry };
        ground.Add(new BoxCollider { Size = new(80, 4) });
        ground.Add(new StuffDamageReceiver());
        ground.Position = new(0, -2, 0);
        RoundCamera.I.SetView(Area.Between(new(-distance / 2 - 8, -1.5f), new(distance / 2 + 8, 13)));
    }
}
