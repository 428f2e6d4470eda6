namespace Kelthorn.Server;

/// <summary>A player's place in a room.</summary>
[GenerateSerializer]
public sealed class Seat
{
    [Id(0)] public int Number { get; set; }

    [Id(1)] public string User { get; set; } = "";

    /// <summary>When he dropped; null while he is connected.</summary>
    [Id(2)] public DateTime? AwaySince { get; set; }

    /// <summary>His connection; null once he has left by it.</summary>
    [Id(3)] public PlayerLink? Link { get; set; }
}
