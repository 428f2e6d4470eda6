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

/// <summary>
/// Builds the level for a battle: platforms, background, obstacles and outer walls. Also provides the positions of archers and flags.
/// </summary>
public sealed class LevelController : SingleBehaviour<LevelController>, IDebugLogger
{
    private const string OpeningTheme = "GameSceneThemeStart";

    /// <summary>Distance from an archer to the edge of the play area behind them, in world units.</summary>
    private const float SideMargin = 8;

    /// <summary>Distance from an archer to the wall behind them, in world units.</summary>
    private const float WallOffset = 9;

    private const float TopMargin = 1, BottomMargin = 1.5f;

    /// <summary>
    /// Height of the top of the level, in world units. The play area ends just below it, and the invisible ceiling is just above it. No
    /// arrow can get this high, because the strongest bow only shoots about 20 units high.
    /// </summary>
    private const float TopBound = 31;

    /// <summary>
    /// y coordinate of the invisible floor, in world units. Low enough that stray arrows are removed before they reach it.
    /// </summary>
    private const float Floor = -2;

    private const float Ceiling = TopBound + 1;

    /// <summary>
    /// Thickness of the walls, in world units. Fast objects could pass through thinner walls and would then fall forever.
    /// </summary>
    private const float WallThickness = 2;

    private readonly Platform?[] platforms = new Platform?[2];
    private BoxCollider[] sideWalls = [];

    private BoxCollider[] floorAndCeiling = [];

    /// <summary>Colours and scenery of the current level, or those of the castle if there is no level.</summary>
    public static PaperWorld PaperWorld => Exists ? I.World.Paper() : PaperWorld.Castle;

    public static LevelSettings LevelSettings => SettingsProvider.GetLevelSettings();

    public World World { get; private set; }

    /// <summary>Bounds of the play area, in world units.</summary>
    public Area Bounds { get; private set; }

    public float BoundsXMin => Bounds.Left;

    public float BoundsXMax => Bounds.Right;

    public BackController? Background { get; private set; }

    public void BuildLevelFromRoundData(NetRoundData data)
    {
        this.LogDebug($"Last Dist: {BattleHandover.LastLevelDistance} Current Dist: {data.InitDistance} Actual Dist: {data.Distance}");
        BattleHandover.LastLevelWorld = data.World;
        BattleHandover.LastLevelDistance = data.InitDistance;
        BuildPlatforms(data.Distance, data.World);
        ObstaclesController.I.BuildFromRoundData(data);
    }

    /// <summary>Builds a level with the given obstacle layout.</summary>
    /// <param name="distance">Distance between the archers, in world units.</param>
    /// <param name="layout">Template name of the obstacle layout.</param>
    /// <param name="world">World whose platforms and background are used.</param>
    /// <param name="birds">Maximum number of birds in the air at the same time. Pass 0 to build a level without birds.</param>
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

    public Vector2 GetArcherPoint(Location location) => GetSubPlatform(location).Point;

    public Vector3 GetFlagPosition(Location location) => GetSubPlatform(location).FlagPosition;

    public Quaternion GetFlagRotation(Location location) => GetSubPlatform(location).FlagRotation;

    public Platform GetPlatform(Side side) =>
        platforms[side == Side.Left ? 0 : 1] ?? throw new InvalidOperationException("There are no platforms yet. Build a level first.");

    public int GetSubPlatformCount(Side side) => GetPlatform(side).SubPlatformCount;

    protected override void Construct()
    {
        sideWalls = [AddWall(new(WallThickness, Ceiling - Floor)), AddWall(new(WallThickness, Ceiling - Floor))];
        floorAndCeiling = [AddWall(new(1, WallThickness)), AddWall(new(1, WallThickness))];
    }

    protected override void CleanUp() { }

    private SubPlatform GetSubPlatform(Location location) => GetPlatform(location.Side).GetSubPlatform(location.Num);

    /// <summary>Adds one of the invisible walls around the level. They ensure that every arrow eventually hits something.</summary>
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
            var platform = platforms[i] = Templates.Create(LevelTemplates.GetPlatformTemplate(world), Transform)!.Get<Platform>()!;
            platform.SetSide((Side)i);
            int sign = i == 0 ? -1 : 1;
            platform.SetX(distance / 2 * sign);

            sideWalls[i].Transform.Position = new((distance / 2 + WallOffset + WallThickness / 2) * sign, (Floor + Ceiling) / 2, 0);
            floorAndCeiling[i].Size = floorAndCeiling[i].Size with { X = distance + 2 * (WallOffset + WallThickness) };
            floorAndCeiling[i].Transform.Position = new(0, i == 0 ? Floor - WallThickness / 2 : Ceiling + WallThickness / 2, 0);
        }

        // Both platforms look the same and share one picture.
        GetPlatform(Side.Right).Get<PlatformView>()?.UsePictureOf(GetPlatform(Side.Left).Get<PlatformView>()!);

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
        string template = LevelTemplates.GetBackgroundTemplate(world, LevelSettings.GetBackground((int)distance));
        Background = Templates.Create(template, Transform)!.Get<BackController>()!;
        Background.SetDistance(distance);
        SelectMusic();
    }

    /// <summary>Starts generating the opening music for a world. Call this as soon as the world of the next battle is known.</summary>
    public static void PrepareMusic(World world) => SoundManager.PrepareMusic($"{OpeningTheme}.{world}");

    /// <summary>Selects the current world's version of the battle music.</summary>
    private void SelectMusic()
    {
        if (!SoundsMap.Exists) return;
        foreach (string tune in (ReadOnlySpan<string>)[OpeningTheme, "GameSceneTheme"]) SoundsMap.I.SetClip(tune, $"{tune}.{World}");
        PrepareMusic(World);
    }
}
