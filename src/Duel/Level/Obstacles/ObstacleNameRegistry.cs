namespace Kelthorn.Level;

/// <summary>
/// Names of a level's obstacles by ID. Obstacles that no longer exist stay in the list, so that log messages can name them.
/// </summary>
public sealed class ObstacleNameRegistry
{
    private readonly Dictionary<uint, string> names = [];

    public void Add(uint id, string name) => names[id] = name;

    public string GetName(uint id) => names.GetValueOrDefault(id, "Not Found");
}
