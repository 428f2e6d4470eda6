using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

public sealed record HeadForcedShotSettings : SettingsRecord
{
    /// <summary>Turns from one aimed head shot to the next.</summary>
    public required PairInt Pair { get; init; }

    public required bool Enabled { get; init; }
}
