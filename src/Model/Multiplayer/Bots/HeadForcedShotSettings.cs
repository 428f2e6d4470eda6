using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>How often bots deliberately aim for the head.</summary>
public sealed record HeadForcedShotSettings : SettingsRecord
{
    /// <summary>Minimum and maximum number of turns between two deliberate headshots.</summary>
    public required PairInt Pair { get; init; }

    public required bool Enabled { get; init; }
}
