using System.Buffers.Binary;
using System.Text;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Protocol;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>One search for another player: what it looks for, and what becomes of its room.</summary>
public sealed class MatchmakingCallbacks : IDebugLogger
{
    /// <summary>Milliseconds that a room of two is kept when both have lost it.</summary>
    public const int KeepEmptyMs = 20_000;

    /// <summary>Milliseconds that a random opponent's seat is kept, and a friend's.</summary>
    private const int KeepPlayerMs = 60_000, KeepFriendMs = 10_000;

    /// <summary>The room that was asked for belongs to others.</summary>
    public static event Action? GameClosed;

    /// <summary>Nobody suits in this region, and there are others to search in.</summary>
    public static event Action? NoMatch;

    public MsgDispatcher Dispatcher { get; } = new();

    /// <summary>Which rooms a random search accepts; null for a friend's.</summary>
    public RoomFilter? LobbyFilter { get; private init; }

    /// <summary>The room that is made when none fits.</summary>
    public required RoomPlan Plan { get; init; }

    public static MatchmakingCallbacks ForFriend() => new() { Plan = new(KeepFriendMs, KeepEmptyMs, null) };

    public static MatchmakingCallbacks ForRandom(int strength, int elo, int arenaLevel)
    {
        var settings = SettingsProvider.GetMatchMakingSettings();
        var (from, to) = settings.GetEloRange(elo);
        var data = settings.GetStrengthData(strength, arenaLevel);
        var (low, high) = data.StrRange;
        int own = Math.Max(strength, low);
        bool isExact = data.StrengthRange == data.AdditionalRange || own > data.AddStrRange.Max;
        return new()
        {
            LobbyFilter = new(low, isExact ? high : null, from, to, AppState.Version),
            Plan = new(KeepPlayerMs, 0, new(own, elo, AppState.Version, low, high)),
        };
    }

    /// <summary>The mark of all messages in this room: the first four letters of its name.</summary>
    public static uint GetRoomId(string name) => BinaryPrimitives.ReadUInt32LittleEndian(Encoding.ASCII.GetBytes(name.PadRight(4, '\0')[..4]));

    internal static void TellClosed() => GameClosed.Raise();

    internal static void TellNoMatch() => NoMatch.Raise();
}
