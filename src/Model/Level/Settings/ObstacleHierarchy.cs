using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The layouts of obstacles: for each world and each distance between the archers at least one.</summary>
public sealed record ObstacleHierarchy : SettingsRecord, IValidatable
{
    /// <summary>By world. They serve players whose strength has no layouts of its own.</summary>
    [JsonPropertyName("_DefaultWorlds"), Length(6, 6)] public required IReadOnlyList<SizeData> DefaultWorlds { get; init; }

    /// <summary>By range of strength.</summary>
    [JsonPropertyName("_EditedWorlds")] public required IReadOnlyList<EditedWorlds> EditedWorlds { get; init; }

    /// <summary>The first battles against others, one after the other.</summary>
    [JsonPropertyName("_TutorialWorldData")] public required IReadOnlyList<TutorWorldData> TutorialWorldData { get; init; }

    public int GetRandomObstacleIndex(World world, float distance, int strengthRange) =>
        Rnd.Random(0, LayoutsFor(world, (int)(distance - MinDistance), strengthRange).Count);

    /// <summary>The template's path.</summary>
    public string GetObstacleLayout(World world, int distance, int obstacle, int strengthRange) => LayoutsFor(world, distance - MinDistance, strengthRange)[obstacle];

    /// <summary>That of a round that <see cref="Has"/> a layout.</summary>
    public string GetObstacleLayout(NetRoundData data) => GetObstacleLayout(data.World, (int)data.Distance, data.Obstacle, data.StrengthRange);

    /// <summary>Whether a round that the other player has set up can be built.</summary>
    public bool Has(NetRoundData data)
    {
        var level = SettingsProvider.GetLevelSettings();
        return Enum.IsDefined(data.World) && data.Distance >= level.GetMinDistance() && data.Distance <= level.GetMaxDistance() && data.StrengthRange >= 0
            && data.Obstacle >= 0 && data.Obstacle < LayoutsFor(data.World, (int)data.Distance - MinDistance, data.StrengthRange).Count;
    }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        int distances = SettingsProvider.GetLevelSettings().Distances.Count;
        var poor = EditedWorlds.SelectMany(e => e.Worlds).Concat(DefaultWorlds).Where(w => w.Distances.Count(d => d.Obstacles.Count > 0) != distances);
        foreach (var world in poor) yield return (nameof(DefaultWorlds), $"{world.Name} has not a layout for each of {distances} distances");
    }

    private static int MinDistance => SettingsProvider.GetLevelSettings().GetMinDistance();

    private IReadOnlyList<string> LayoutsFor(World world, int step, int strengthRange)
    {
        var worlds = strengthRange < EditedWorlds.Count ? EditedWorlds[strengthRange].Worlds : DefaultWorlds;
        return worlds[(int)world].Distances[step].Obstacles;
    }
}

public sealed record EditedWorlds([property: JsonPropertyName("_Worlds"), Length(6, 6)] IReadOnlyList<SizeData> Worlds);

/// <param name="Name">The world's, for people who read the file.</param>
/// <param name="Distances">From the smallest on.</param>
public sealed record SizeData(string Name, IReadOnlyList<ObstacleData> Distances);

public sealed record ObstacleData([property: TemplateName] IReadOnlyList<string> Obstacles);

public sealed record TutorWorldData(World World, [property: TemplateName] string Obstadcles);
