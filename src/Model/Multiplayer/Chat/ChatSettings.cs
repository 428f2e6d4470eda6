using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;

namespace Kelthorn.Multiplayer;

public sealed record ChatSettings : SettingsRecord, IChecked
{
    /// <summary>So many messages within the time below stop the chat for as long.</summary>
    [JsonPropertyName("_maxSpamMessages"), Range(1, 100)] public required int MaxSpamMessages { get; init; }

    /// <summary>Seconds.</summary>
    [JsonPropertyName("_spamTimeDuration"), Range(0.0, 600.0)] public required float SpamTimeDuration { get; init; }

    /// <summary>Seconds that a message is shown.</summary>
    [JsonPropertyName("_recievedBubbleDuration"), Range(0.0, 60.0)] public required float RecievedBubbleDuration { get; init; }

    /// <summary>The moods that emoji and phrases have.</summary>
    [JsonPropertyName("_EmotionType")] public required IReadOnlyList<string> EmotionType { get; init; }

    [JsonPropertyName("_emojiGroups")] public required IReadOnlyList<EmojiGroup> EmojiGroups { get; init; }
    [JsonPropertyName("_phraseGroup")] public required IReadOnlyList<PhraseGroup> PhraseGroup { get; init; }

    public IEnumerable<(string Property, string Problem)> Problems()
    {
        var moods = EmojiGroups.Select(g => g.Emotion).Concat(PhraseGroup.Select(g => g.Emotion));
        foreach (string mood in moods.Except(EmotionType)) yield return (nameof(EmotionType), $"{mood} is missing");
        var emoji = Enum.GetValues<EmojiType>().Except(EmojiGroups.SelectMany(g => g.EmojiTypes)).Where(e => e != EmojiType.None);
        foreach (var one in emoji) yield return (nameof(EmojiGroups), $"{one} has no mood");
        var phrases = Enum.GetValues<PhraseType>().Except(PhraseGroup.SelectMany(g => g.PhraseTypes)).Where(p => p != PhraseType.None);
        foreach (var one in phrases) yield return (nameof(PhraseGroup), $"{one} has no mood");
    }
}

public sealed record EmojiGroup(
    [property: JsonPropertyName("emotion")] string Emotion, [property: JsonPropertyName("emojiTypes")] IReadOnlyList<EmojiType> EmojiTypes);

public sealed record PhraseGroup(
    [property: JsonPropertyName("emotion")] string Emotion, [property: JsonPropertyName("phraseTypes")] IReadOnlyList<PhraseType> PhraseTypes);
