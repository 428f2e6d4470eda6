using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

public sealed record ChatSettings : SettingsRecord, IValidatable
{
    /// <summary>Number of messages that a player can send within <see cref="SpamTimeDuration"/> before being blocked for a while.</summary>
    [JsonPropertyName("_maxSpamMessages"), Range(1, 100)] public required int MaxSpamMessages { get; init; }

    /// <summary>
    /// Period in which a player's messages are counted for the spam limit, in seconds. Players who reach the limit are blocked for the same
    /// length of time.
    /// </summary>
    [JsonPropertyName("_spamTimeDuration"), Range(0.0, 600.0)] public required float SpamTimeDuration { get; init; }

    /// <summary>How long a speech bubble is shown, in seconds.</summary>
    [JsonPropertyName("_recievedBubbleDuration"), Range(0.0, 60.0)] public required float RecievedBubbleDuration { get; init; }

    /// <summary>All moods that emoji and phrases can express.</summary>
    [JsonPropertyName("_EmotionType")] public required IReadOnlyList<string> EmotionType { get; init; }

    /// <summary>The emoji, grouped by mood.</summary>
    [JsonPropertyName("_emojiGroups")] public required IReadOnlyList<EmojiGroup> EmojiGroups { get; init; }

    /// <summary>The phrases, grouped by mood.</summary>
    [JsonPropertyName("_phraseGroup")] public required IReadOnlyList<PhraseGroup> PhraseGroup { get; init; }

    /// <summary>The sticker and the sound for each mood.</summary>
    [JsonPropertyName("_moods")] public required IReadOnlyList<MoodLook> Moods { get; init; }

    /// <summary>Returns the mood of a message, or an empty string if there is no such emoji or phrase.</summary>
    public string GetEmotion(ChatMessage message) => message.MsgType == ChatMsgType.Emoji
        ? EmojiGroups.FirstOrDefault(group => group.EmojiTypes.Contains((EmojiType)message.Value))?.Emotion ?? ""
        : PhraseGroup.FirstOrDefault(group => group.PhraseTypes.Contains((PhraseType)message.Value))?.Emotion ?? "";

    /// <summary>Returns the sticker and the sound for the mood of a message, or null if there is no such emoji or phrase.</summary>
    public MoodLook? GetMood(ChatMessage message)
    {
        string emotion = GetEmotion(message);
        return Moods.FirstOrDefault(mood => mood.Emotion == emotion);
    }

    /// <summary>Returns all moods that the given emoji can express.</summary>
    public IReadOnlyList<string> GetEmotionsOfEmoji(IEnumerable<EmojiType> items) =>
        [.. EmojiGroups.Where(group => group.EmojiTypes.Intersect(items).Any()).Select(static group => group.Emotion)];

    /// <summary>Returns all moods that the given phrases can express.</summary>
    public IReadOnlyList<string> GetEmotionsOfPhrases(IEnumerable<PhraseType> items) =>
        [.. PhraseGroup.Where(group => group.PhraseTypes.Intersect(items).Any()).Select(static group => group.Emotion)];

    /// <summary>Returns a random emoji that expresses the given mood, or None if there is none.</summary>
    /// <param name="emotion">The mood.</param>
    /// <param name="items">The emoji to choose from.</param>
    public EmojiType GetRandomEmoji(string emotion, IEnumerable<EmojiType> items) =>
        EmojiGroups.Where(group => group.Emotion == emotion).SelectMany(static group => group.EmojiTypes).Intersect(items).ToList().GetRandomElement();

    /// <summary>Returns a random phrase that expresses the given mood, or None if there is none.</summary>
    /// <param name="emotion">The mood.</param>
    /// <param name="items">The phrases to choose from.</param>
    public PhraseType GetRandomPhrase(string emotion, IEnumerable<PhraseType> items) =>
        PhraseGroup.Where(group => group.Emotion == emotion).SelectMany(static group => group.PhraseTypes).Intersect(items).ToList().GetRandomElement();

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        var moods = EmojiGroups.Select(g => g.Emotion).Concat(PhraseGroup.Select(g => g.Emotion));
        foreach (string mood in moods.Except(EmotionType)) yield return (nameof(EmotionType), $"{mood} is missing");
        foreach (string mood in EmotionType.Except(Moods.Select(static mood => mood.Emotion))) yield return (nameof(Moods), $"{mood} is missing");

        var emoji = Enum.GetValues<EmojiType>().Except(EmojiGroups.SelectMany(g => g.EmojiTypes)).Where(e => e != EmojiType.None);
        foreach (var item in emoji) yield return (nameof(EmojiGroups), $"{item} has no mood");

        var phrases = Enum.GetValues<PhraseType>().Except(PhraseGroup.SelectMany(g => g.PhraseTypes)).Where(p => p != PhraseType.None);
        foreach (var item in phrases) yield return (nameof(PhraseGroup), $"{item} has no mood");
    }
}

public sealed record EmojiGroup(
    [property: JsonPropertyName("emotion")] string Emotion, [property: JsonPropertyName("emojiTypes")] IReadOnlyList<EmojiType> EmojiTypes);

public sealed record PhraseGroup(
    [property: JsonPropertyName("emotion")] string Emotion, [property: JsonPropertyName("phraseTypes")] IReadOnlyList<PhraseType> PhraseTypes);

/// <summary>The sticker and the sound that accompany chat messages with a given mood.</summary>
/// <param name="Emotion">The mood. Must be one of <see cref="ChatSettings.EmotionType"/>.</param>
/// <param name="Sticker">Sticker shown with each phrase, for players who can't read it.</param>
/// <param name="Sound">Sound played with each emoji and phrase.</param>
public sealed record MoodLook(
    [property: JsonPropertyName("emotion")] string Emotion, [property: JsonPropertyName("sticker")] StickerType Sticker,
    [property: JsonPropertyName("sound"), SoundName] string Sound);
