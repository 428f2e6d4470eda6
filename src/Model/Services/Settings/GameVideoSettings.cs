using System.Text.Json.Serialization;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>The films of the game. Each is a scene that a template makes, in the player's language.</summary>
public sealed record GameVideoSettings : SettingsRecord
{
    [JsonPropertyName("_videoMap"), TemplateName] public required IReadOnlyDictionary<GameVideoId, string> VideoMap { get; init; }

    /// <summary>Its template; null if there is no such film.</summary>
    public string? GetClip(GameVideoId id)
    {
        if (VideoMap.TryGetValue(id, out string? clip)) return clip;
        GameLogger.LogError($"{id} Video is not found", LogChannel.Debug);
        return null;
    }
}
