using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Obstacle layouts for each world and distance between the archers.</summary>
public sealed record ObstacleHierarchy : SettingsRecord, IValidatable
{
    /// <summary>Layouts for each <see cref="World"/>. Used for players whose strength range isn't in <see cref="EditedWorlds"/>.</summary>
    [JsonPropertyName("_DefaultWorlds"), Length(6, 6)] public required IReadOnlyList<SizeData> DefaultWorlds { get; init; }

    /// <summary>Layouts for each range of player strength, starting with the weakest.</summary>
    [JsonPropertyName("_EditedWorlds")] public required IReadOnlyList<EditedWorlds> EditedWorlds { get; init; }

    /// <summary>World and layout for each of a player's first battles, in order.</summary>
    [JsonPropertyName("_TutorialWorldData")] public required IReadOnlyList<TutorWorldData> TutorialWorldData { get; init; }

    /// <summary>
    /// Picks a random obstacle layout for the given world, distance and player strength, and returns its index. The strength range is an
    /// index into <see cref="EditedWorlds"/>.
    /// </summary>
    public int GetRandomObstacleIndex(World world, float distance, int strengthRange) =>
        Rnd.Random(0, GetLayouts(world, (int)(distance - MinDistance), strengthRange).Count);

    /// <summary>Returns the template path of the obstacle layout with the given index.</summary>
    public string GetObstacleLayout(World world, int distance, int obstacle, int strengthRange) =>
        GetLayouts(world, distance - MinDistance, strengthRange)[obstacle];

    /// <summary>
    /// Returns the template path of a round's obstacle layout. For data from the opponent's client, check <see cref="HasLayout"/> first.
    /// </summary>
    public string GetObstacleLayout(NetRoundData data) => GetObstacleLayout(data.World, (int)data.Distance, data.Obstacle, data.StrengthRange);

    /// <summary>Whether the obstacle layout of a round exists. Use this to check data from the opponent's client.</summary>
    public bool HasLayout(NetRoundData data)
    {
        var level = SettingsProvider.GetLevelSettings();
        return Enum.IsDefined(data.World)
            && data.Distance >= level.GetMinDistance() && data.Distance <= level.GetMaxDistance()
            && data.StrengthRange >= 0
            && data.Obstacle >= 0 && data.Obstacle < GetLayouts(data.World, (int)data.Distance - MinDistance, data.StrengthRange).Count;
    }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        int distances = SettingsProvider.GetLevelSettings().Distances.Count;
        var incomplete = EditedWorlds.SelectMany(e => e.Worlds).Concat(DefaultWorlds).Where(w => w.Distances.Count(d => d.Obstacles.Count > 0) != distances);
        foreach (var world in incomplete)
            yield return (nameof(DefaultWorlds), $"{world.Name} must have at least one layout for each of the {distances} distances");
    }

    private static int MinDistance => SettingsProvider.GetLevelSettings().GetMinDistance();

    private IReadOnlyList<string> GetLayouts(World world, int distanceIndex, int strengthRange)
    {
        var worlds = strengthRange < EditedWorlds.Count ? EditedWorlds[strengthRange].Worlds : DefaultWorlds;
        return worlds[(int)world].Distances[distanceIndex].Obstacles;
    }
}

/// <summary>Obstacle layouts for one range of player strength, with an entry for each <see cref="World"/>.</summary>
public sealed record EditedWorlds([property: JsonPropertyName("_Worlds"), Length(6, 6)] IReadOnlyList<SizeData> Worlds);

/// <summary>Obstacle layouts of one world.</summary>
/// <param name="Name">Name of the world. Only used in error messages.</param>
/// <param name="Distances">Layouts for each distance between the archers, starting with the shortest.</param>
public sealed record SizeData(string Name, IReadOnlyList<ObstacleData> Distances);

/// <summary>Template paths of all obstacle layouts for one distance between the archers.</summary>
public sealed record ObstacleData([property: TemplateName] IReadOnlyList<string> Obstacles);

/// <summary>World and obstacle layout for one of a player's first battles. The layout is a template path.</summary>
public sealed record TutorWorldData(World World, [property: TemplateName] string Obstadcles);
