namespace Kelthorn.Level;

/// <summary>Names of a level's obstacles, by ID. Also keeps the names of destroyed obstacles for log messages.</summary>
public sealed class ObstacleNameRegistry
{
    private readonly Dictionary<uint, string> names = [];

    public void Add(uint id, string name) => names[id] = name;

    public string GetName(uint id) => names.GetValueOrDefault(id, "Not Found");
}
