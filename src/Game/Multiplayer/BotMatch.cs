using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Sets up a battle against a bot who has what the player has.</summary>
public static class BotMatch
{
    /// <summary>The battle that the round scene plays next.</summary>
    public static void Prepare(int botLevel)
    {
        var session = MultiplayerStuff.Create();
        session.SetBot();
        var own = Rnd.Chance(0.5f) ? Side.Left : Side.Right;
        MatchmakingManager.PlayerSide = (byte)own;
        session.OwnLocation = new(own, 0);

        var player = OwnStartData.Build(Guid.NewGuid().ToString()) with { Loc = new(own, 0), Maps = [.. ProfileManager.Profile.OpenedMaps.Select(map => (int)map)] };
        session.SetPlayerData((byte)own, player);
        session.SetPlayerData((byte)own.Opposite(), player with
        {
            PlayerName = ProfileManager.GetNextBotName(),
            Loc = new(own.Opposite(), 0),
            Customization = new() { bow = player.Customization.bow, hat = PickOne(Enum.GetValues<HatType>()) },
        });
        PendingBattleMode.Set(GameMode.SinglePlayer, botLevel);
    }

    private static T PickOne<T>(T[] all) => all[Rnd.Random(0, all.Length)];
}
