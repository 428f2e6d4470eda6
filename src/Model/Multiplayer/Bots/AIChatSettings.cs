using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>How often bots write chat messages.</summary>
public sealed record AIChatSettings : SettingsRecord
{
    /// <summary>
    /// Number of chat behaviours, from silent to talkative. Each bot gets a random one, which determines how often it writes.
    /// </summary>
    [Range(1, 100)] public required int BehavioursAmount { get; init; }

    /// <summary>Minimum time between two messages from a bot, in seconds.</summary>
    [Range(0.0, 600.0)] public required float MessageCooldown { get; init; }
}
