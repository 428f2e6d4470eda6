using System.Text.Json.Serialization;
using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>What came of a battle. The same seed gives the same, whenever and wherever it is played.</summary>
/// <param name="Winner">Nobody if it didn't end.</param>
/// <param name="Problems">What was logged as an error, and what kept the battle from its end.</param>
internal sealed record Outcome(int Seed, Encounter Encounter, Side? Winner, IReadOnlyList<Turn> Turns, IReadOnlyList<string> Problems)
{
    /// <summary>Whether the one whom the trial is about has won.</summary>
    public bool IsWon => Winner == Encounter.Subject;

    /// <summary>The whole battle, turn by turn.</summary>
    [JsonIgnore] public string Course => string.Join('\n', [$"{Encounter}", .. Turns, $"{Winner?.ToString() ?? "Nobody"} wins"]);
}
