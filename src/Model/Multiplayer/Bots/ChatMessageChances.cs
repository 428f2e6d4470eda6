using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Moods that a bot can express in a chat reaction, with the chance of each.</summary>
public sealed record ChatMessageChances
{
    [JsonPropertyName("_phrases")] public required IReadOnlyList<ChanceMessage> Phrases { get; init; }
    [JsonPropertyName("_emojies")] public required IReadOnlyList<ChanceMessage> Emojies { get; init; }

    /// <summary>Picks the mood of an emoji reaction at random. Returns null if the bot has no suitable emoji.</summary>
    /// <param name="available">Moods for which the bot has an emoji.</param>
    public string? GetEmotionEmoji(IEnumerable<string> available) => Pick(Emojies, available);

    /// <summary>Picks the mood of a phrase reaction at random. Returns null if the bot has no suitable phrase.</summary>
    /// <param name="available">Moods for which the bot has a phrase.</param>
    public string? GetEmotionPhrase(IEnumerable<string> available) => Pick(Phrases, available);

    private static string? Pick(IReadOnlyList<ChanceMessage> all, IEnumerable<string> available)
    {
        var possible = all.Where(m => m.Chance > 0 && available.Contains(m.EmotionType)).ToList();
        if (possible.Count == 0) return null;

        float remaining = Rnd.Value * possible.Sum(m => m.Chance);
        return (possible.Find(m => (remaining -= m.Chance) <= 0) ?? possible[0]).EmotionType;
    }
}

public sealed record ChanceMessage(string EmotionType, [property: Range(0.0, 1.0)] float Chance);
