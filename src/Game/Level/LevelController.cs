using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Builds the level of a battle and knows where archers and flags stand.</summary>
public sealed class LevelController : SingleBehaviour<LevelController>
{
    public World World { get; private set; }

    /// <summary>Tones and scenery of the present level; without a level those of the castle.</summary>
    public static PaperWorld PaperWorld => Exists ? I.World.Paper() : PaperWorld.Castle;

    public void BuildLevelFromRoundData(NetRoundData data) => World = data.World;

    /// <param name="distance">Between the archers.</param>
    /// <param name="layout">The template of its obstacles.</param>
    public void BuildLevelWithObstacles(float distance, string layout, World world) => World = world;

    public void BuildLevel(float distance, IReadOnlyList<ObstacleParams> obstacles, World world) => World = world;

    public Vector2 GetArcherPoint(Location location) => default;

    public Vector3 GetFlagPosition(Location location) => default;

    protected override void Construct() { }

    protected override void CleanUp() { }
}
