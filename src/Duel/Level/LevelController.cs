using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Builds the level of a battle: platforms, background, obstacles and the limits of all; and knows where archers and flags stand.</summary>
public sealed class LevelController : SingleBehaviour<LevelController>, IDebugLogger
{
    private const string Opening = "GameSceneThemeStart";

    /// <summary>From a stand point to the side of the place of play, and to the wall behind it.</summary>
    private const float SideMargin = 8, WallOffset = 9;

    private const float TopMargin = 1, BottomMargin = 1.5f;

    /// <summary>No arrow rises to it: the strongest bow shoots about 20 high.</summary>
    private const float TopBound = 31;

    /// <summary>Below all that one sees, so that a lost arrow is gone before it reaches the floor.</summary>
    private const float Floor = -2, Ceiling = TopBound + 1;

    /// <summary>Outwards. What falls fast gets through thin ones, and then falls for ever.</summary>
    private const float WallThickness = 2;

    private readonly Platform?[] platforms = new Platform?[2];
    private BoxCollider[] sideWalls = [], levelWalls = [];

    /// <summary>Tones and scenery of the present level; without a level those of the castle.</summary>
    public static PaperWorld PaperWorld => Exists ? I.World.Paper() : PaperWorld.Castle;

    public static LevelSettings LevelSettings => SettingsProvider.GetLevelSettings();

    public World World { get; private set; }

    /// <summary>The place of play.</summary>
    public Area Bounds { get; private set; }

    public float BoundsXMin => Bounds.Left;

    public float BoundsXMax => Bounds.Right;

    public BackController? Background { get; private set; }

    public void BuildLevelFromRoundData(NetRoundData data)
    {
        this.LogDebug($"Last Dist: {BattleHandover.LastLevelDistance} Current Dist: {data.InitDistance} Actual Dist: {data.Distance}");
        (BattleHandover.LastLevelWorld, BattleHandover.LastLevelDistance) = (data.World, data.InitDistance);
        BuildPlatforms(data.Distance, data.World);
        ObstaclesController.I.BuildFromRoundData(data);
    }

    /// <param name="distance">Between the archers.</param>
    /// <param name="layout">The template of its obstacles.</param>
    /// <param name="world">Where it is.</param>
    /// <param name="birds">So many at a time.</param>
    public void BuildLevelWithObstacles(float distance, string layout, World world, int birds = 0)
    {
        BuildPlatforms(distance, world);
        ObstaclesController.I.LoadLayoutWithBirds(layout, birds);
    }

    public void BuildLevel(float distance, IReadOnlyList<ObstacleParams>? obstacles, World world)
    {
        BuildPlatforms(distance, world);
        ObstaclesController.I.BuildFromParams(obstacles);
    }

    public Vector2 GetArcherPoint(Location location) => Place(location).Point;

    public Vector3 GetFlagPosition(Location location) => Place(location).FlagPosition;

    public Quaternion GetFlagRotation(Location location) => Place(location).FlagRotation;

    public Platform GetPlatform(Side side) =>
        platforms[side == Side.Left ? 0 : 1] ?? throw new InvalidOperationException("There is no level yet: build one first.");

    public int GetSubPlatformCount(Side side) => GetPlatform(side).SubPlatformCount;

    protected override void Construct()
    {
        sideWalls = [AddWall(new(WallThickness, Ceiling - Floor)), AddWall(new(WallThickness, Ceiling - Floor))];
        levelWalls = [AddWall(new(1, WallThickness)), AddWall(new(1, WallThickness))];
    }

    protected override void CleanUp() { }

    private SubPlatform Place(Location location) => GetPlatform(location.Side).GetSubPlatform(location.Num);

    /// <summary>Every way that an arrow could take ends at one of these.</summary>
    private BoxCollider AddWall(Vector2 size)
    {
        var wall = new SceneObject("Wall", Transform) { Layer = GameLayers.Geometry };
        wall.Add<StuffDamageReceiver>();
        return wall.Add(new BoxCollider { Size = size });
    }

    private void BuildPlatforms(float distance, World world)
    {
        for (int i = 0; i < platforms.Length; i++)
        {
            platforms[i]?.Object.DestroyNow();
            var platform = platforms[i] = Templates.Create(LevelTemplates.PlatformOf(world), Transform)!.Get<Platform>()!;
            platform.SetSide((Side)i);
            int sign = i == 0 ? -1 : 1;
            platform.SetX(distance / 2 * sign);
            sideWalls[i].Transform.Position = new((distance / 2 + WallOffset + WallThickness / 2) * sign, (Floor + Ceiling) / 2, 0);
            levelWalls[i].Size = levelWalls[i].Size with { X = distance + 2 * (WallOffset + WallThickness) };
            levelWalls[i].Transform.Position = new(0, i == 0 ? Floor - WallThickness / 2 : Ceiling + WallThickness / 2, 0);
        }
        GetPlatform(Side.Right).Get<PlatformView>()?.Resemble(GetPlatform(Side.Left).Get<PlatformView>()!);
        SetBounds();
        LoadBackground(world, distance);
    }

    private void SetBounds()
    {
        var (left, right) = (GetPlatform(Side.Left), GetPlatform(Side.Right));
        Bounds = Area.Between(
            new(left.GetSubPlatform(0).Point.X - SideMargin, Math.Min(left.GetLowest(), right.GetLowest()) - BottomMargin),
            new(right.GetSubPlatform(0).Point.X + SideMargin, TopBound - TopMargin));
    }

    private void LoadBackground(World world, float distance)
    {
        World = world;
        Background?.Object.DestroyNow();
        Background = Templates.Create(LevelTemplates.BackOf(world, LevelSettings.GetBackground((int)distance)), Transform)!.Get<BackController>()!;
        Background.SetDistance(distance);
        ColourMusic();
    }

    /// <summary>Whoever knows where a battle will be has its first music made.</summary>
    public static void PrepareMusic(World world) => SoundManager.PrepareMusic($"{Opening}.{world}");

    /// <summary>Each world plays the battle's music in its own way.</summary>
    private void ColourMusic()
    {
        if (!SoundsMap.Exists) return;
        foreach (string tune in (ReadOnlySpan<string>)[Opening, "GameSceneTheme"]) SoundsMap.I.SetClip(tune, $"{tune}.{World}");
        PrepareMusic(World);
    }
}
