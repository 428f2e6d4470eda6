using System.Text.Json.Serialization;
using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>Result of a simulated battle. The same seed always gives the same result, on any computer.</summary>
/// <param name="Seed">Random seed of the battle.</param>
/// <param name="Encounter">The archers and the level of the battle.</param>
/// <param name="Winner">Side of the winner, or null if the battle didn't end.</param>
/// <param name="Turns">All turns, in order.</param>
/// <param name="Problems">Logged errors, reasons why the battle didn't end, and problems reported by the trial.</param>
internal sealed record SimulationResult(int Seed, Encounter Encounter, Side? Winner, IReadOnlyList<TurnRecord> Turns, IReadOnlyList<string> Problems)
{
    /// <summary>Whether the evaluated archer has won.</summary>
    public bool IsWon => Winner == Encounter.Subject;

    /// <summary>Text description of the whole battle, with a line for each turn.</summary>
    [JsonIgnore] public string Transcript => string.Join('\n', [$"{Encounter}", .. Turns, $"{Winner?.ToString() ?? "Nobody"} wins"]);
}
