namespace Kelthorn.Server;

/// <summary>A player's slot in a multiplayer room. It stays reserved for a while if the player loses their connection.</summary>
[GenerateSerializer]
public sealed class Seat
{
    [Id(0)] public int Number { get; set; }

    [Id(1)] public string User { get; set; } = "";

    /// <summary>When the player lost their connection, or null while they are connected.</summary>
    [Id(2)] public DateTime? AwaySince { get; set; }

    /// <summary>
    /// The player's most recent connection, or null if it has ended. Not cleared if the player's server merely stops responding, because it
    /// may recover.
    /// </summary>
    [Id(3)] public PlayerLink? Link { get; set; }
}
