using System.Buffers.Binary;
using System.Text;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Protocol;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// A search for an opponent. Holds the settings for finding or creating a room, and the dispatcher for the opponent's messages.
/// </summary>
public sealed class MatchmakingCallbacks : IDebugLogger
{
    /// <summary>How long a room is kept while both players are disconnected, in milliseconds.</summary>
    public const int KeepEmptyMs = 20_000;

    /// <summary>How long a disconnected player's seat is kept in a duel with a random opponent, in milliseconds.</summary>
    private const int KeepPlayerMs = 60_000;

    /// <summary>How long a disconnected player's seat is kept in a duel with a friend, in milliseconds.</summary>
    private const int KeepFriendMs = 10_000;

    /// <summary>Raised when a friend's room can't be joined because it is full or closed.</summary>
    public static event Action? GameClosed;

    /// <summary>Raised when this region has no suitable room, but there are other regions left to search.</summary>
    public static event Action? NoMatch;

    public MsgDispatcher Dispatcher { get; } = new();

    /// <summary>The rooms that a random search accepts. Null when searching for a friend.</summary>
    public RoomFilter? LobbyFilter { get; private init; }

    /// <summary>Settings of the room that is created if no existing one matches.</summary>
    public required RoomPlan Plan { get; init; }

    public static MatchmakingCallbacks ForFriend() => new() { Plan = new(KeepFriendMs, KeepEmptyMs, null) };

    public static MatchmakingCallbacks ForRandom(int strength, int elo, int arenaLevel)
    {
        var settings = SettingsProvider.GetMatchMakingSettings();
        var (minRating, maxRating) = settings.GetEloRange(elo);
        var data = settings.GetStrengthData(strength, arenaLevel);
        var (minStrength, maxStrength) = data.StrRange;
        int ownStrength = Math.Max(strength, minStrength);
        bool isExact = data.StrengthRange == data.AdditionalRange || ownStrength > data.AddStrRange.Max;

        return new()
        {
            LobbyFilter = new(minStrength, isExact ? maxStrength : null, minRating, maxRating, AppState.Version),
            Plan = new(KeepPlayerMs, 0, new(ownStrength, elo, AppState.Version, minStrength, maxStrength)),
        };
    }

    /// <summary>Returns the ID that marks all messages of a room: the first four characters of the room's name.</summary>
    public static uint GetRoomId(string name) => BinaryPrimitives.ReadUInt32LittleEndian(Encoding.ASCII.GetBytes(name.PadRight(4, '\0')[..4]));

    internal static void RaiseGameClosed() => GameClosed.Raise();

    internal static void RaiseNoMatch() => NoMatch.Raise();
}
