using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>Against a friend who has the same code, both with the weapons of the stronger one. Nobody takes a friend's place: if he goes, the battle is over.</summary>
public sealed class WithFriendOnlineFightBeh : OnlineFightBeh
{
    public WithFriendOnlineFightBeh(IRoundController round) : base(round) => SettleWhenDecided();

    public override void Run()
    {
        (BattleHandover.PendingGameMode, BattleHandover.EntryMode) = (GameMode.WithFriendOnline, MenuEntryMode.Tournament);
        base.Run();
    }

    protected override void ShowOutcome(Archer? winner)
    {
        BattleAccount.Settle(winner is { IsPlayer: true });
        BattleHandover.EntryMode = MenuEntryMode.Tournament;
    }

    protected override PlayerStartSyncData Equip(PlayerStartSyncData data)
    {
        var strongest = new[] { Session.GetPlayerData(0), Session.GetPlayerData(1) }.MaxBy(static player => player.PlayerSTR)!;
        return strongest.PlayerSTR <= data.PlayerSTR ? data : data with
        {
            Arrowheads = strongest.Arrowheads,
            BowLevel = strongest.BowLevel,
            BowParams = strongest.BowParams,
            Heart = strongest.Heart,
            QuiverLevel = strongest.QuiverLevel,
            ShieldLevel = strongest.ShieldLevel,
        };
    }

    protected override void OnParticipantLeft()
    {
        OverlayPopupController.I.HideCurrentPopup();
        RoundController.I.OnParticipantLeft();
    }

    protected override void OnRealtimeDisconnect()
    {
        StopWaiting();
        OnParticipantLeft();
    }
}
