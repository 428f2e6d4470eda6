using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

public sealed record AIChatSettings : SettingsRecord
{
    /// <summary>Kinds of bots, from silent to talkative. Each has its own chance to answer.</summary>
    [Range(1, 100)] public required int BehavioursAmount { get; init; }

    /// <summary>Seconds between two messages.</summary>
    [Range(0.0, 600.0)] public required float MessageCooldown { get; init; }
}
