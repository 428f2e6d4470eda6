using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

public sealed record ChatSettings : SettingsRecord, IValidatable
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

    /// <summary>What each mood looks and sounds like.</summary>
    [JsonPropertyName("_moods")] public required IReadOnlyList<MoodLook> Moods { get; init; }

    /// <summary>The mood of a message; empty if nothing has that number.</summary>
    public string GetEmotion(ChatMessage message) => message.MsgType == ChatMsgType.Emoji
        ? EmojiGroups.FirstOrDefault(group => group.EmojiTypes.Contains((EmojiType)message.Value))?.Emotion ?? ""
        : PhraseGroup.FirstOrDefault(group => group.PhraseTypes.Contains((PhraseType)message.Value))?.Emotion ?? "";

    /// <summary>Everything that can be said has one.</summary>
    public MoodLook? GetMood(ChatMessage message)
    {
        string emotion = GetEmotion(message);
        return Moods.FirstOrDefault(mood => mood.Emotion == emotion);
    }

    /// <summary>The moods that somebody with these can express.</summary>
    public IReadOnlyList<string> GetEmotionsOfEmoji(IEnumerable<EmojiType> items) =>
        [.. EmojiGroups.Where(group => group.EmojiTypes.Intersect(items).Any()).Select(static group => group.Emotion)];

    /// <inheritdoc cref="GetEmotionsOfEmoji"/>
    public IReadOnlyList<string> GetEmotionsOfPhrases(IEnumerable<PhraseType> items) =>
        [.. PhraseGroup.Where(group => group.PhraseTypes.Intersect(items).Any()).Select(static group => group.Emotion)];

    /// <summary>One of these that expresses the mood; None if none does.</summary>
    public EmojiType GetRandomEmoji(string emotion, IEnumerable<EmojiType> items) =>
        EmojiGroups.Where(group => group.Emotion == emotion).SelectMany(static group => group.EmojiTypes).Intersect(items).ToList().GetRandomElement();

    /// <inheritdoc cref="GetRandomEmoji"/>
    public PhraseType GetRandomPhrase(string emotion, IEnumerable<PhraseType> items) =>
        PhraseGroup.Where(group => group.Emotion == emotion).SelectMany(static group => group.PhraseTypes).Intersect(items).ToList().GetRandomElement();

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        var moods = EmojiGroups.Select(g => g.Emotion).Concat(PhraseGroup.Select(g => g.Emotion));
        foreach (string mood in moods.Except(EmotionType)) yield return (nameof(EmotionType), $"{mood} is missing");
        foreach (string mood in EmotionType.Except(Moods.Select(static mood => mood.Emotion))) yield return (nameof(Moods), $"{mood} is missing");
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

/// <param name="Emotion">One of <see cref="ChatSettings.EmotionType"/>.</param>
/// <param name="Sticker">Lies on phrases of this mood, for those who can't read them.</param>
/// <param name="Sound">Of everything that is said in this mood.</param>
public sealed record MoodLook(
    [property: JsonPropertyName("emotion")] string Emotion, [property: JsonPropertyName("sticker")] StickerType Sticker,
    [property: JsonPropertyName("sound"), SoundName] string Sound);
