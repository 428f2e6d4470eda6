using System.Buffers.Binary;
using System.Text;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Protocol;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Settings for one search for an opponent, and the dispatcher that receives the opponent's messages.</summary>
public sealed class MatchmakingCallbacks : IDebugLogger
{
    /// <summary>How long a room is kept while both players are disconnected, in milliseconds.</summary>
    public const int KeepEmptyMs = 20_000;

    /// <summary>How long a disconnected player's place is reserved in a duel with a random opponent, in milliseconds.</summary>
    private const int KeepPlayerMs = 60_000;

    /// <summary>How long a disconnected player's place is reserved in a duel with a friend, in milliseconds.</summary>
    private const int KeepFriendMs = 10_000;

    /// <summary>Raised when a friend's room can't be joined because it is full or closed.</summary>
    public static event Action? GameClosed;

    /// <summary>Raised when the current server region has no suitable room, but there are other regions left to search.</summary>
    public static event Action? NoMatch;

    public MsgDispatcher Dispatcher { get; } = new();

    /// <summary>Filter for the rooms that a random search can join. Null when searching for a friend.</summary>
    public RoomFilter? LobbyFilter { get; private init; }

    /// <summary>Settings for the room that is created if no existing one matches.</summary>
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

    /// <summary>Returns the room ID included in every message, which consists of the first four characters of the room's name.</summary>
    public static uint GetRoomId(string name) => BinaryPrimitives.ReadUInt32LittleEndian(Encoding.ASCII.GetBytes(name.PadRight(4, '\0')[..4]));

    internal static void RaiseGameClosed() => GameClosed.Raise();

    internal static void RaiseNoMatch() => NoMatch.Raise();
}
