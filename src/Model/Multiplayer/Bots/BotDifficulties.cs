using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

public sealed record BotDifficulties : SettingsRecord
{
    [Range(1, 100)] public required int DifficultiesAmount { get; init; }

    public static int DIFFICULTIES_AMOUNT => SettingsProvider.GetBotDifficulties().DifficultiesAmount;

    /// <summary>Returns all difficulty levels in ascending order, starting at 1.</summary>
    public static int[] GetDifficultyLevels() => [.. Enumerable.Range(1, DIFFICULTIES_AMOUNT)];
}
