namespace Kelthorn.Server;

/// <summary>A player's place in a room. It is kept for a while after the player loses their connection.</summary>
[GenerateSerializer]
public sealed class Seat
{
    [Id(0)] public int Number { get; set; }

    [Id(1)] public string User { get; set; } = "";

    /// <summary>When the player lost their connection, or null while they are connected.</summary>
    [Id(2)] public DateTime? AwaySince { get; set; }

    /// <summary>
    /// The player's latest connection, or null if it has ended. It is kept if the player's server has only stopped answering.
    /// </summary>
    [Id(3)] public PlayerLink? Link { get; set; }
}
