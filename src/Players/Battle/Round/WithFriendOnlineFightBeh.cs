using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>Against a friend who has the same code, both with the weapons of the stronger one. Nobody takes a friend's place: if he goes, the battle is over.</summary>
public sealed class WithFriendOnlineFightBeh(IRoundController round) : OnlineFightBeh(round)
{
    public override void Run()
    {
        (BattleHandover.PendingGameMode, BattleHandover.EntryMode) = (GameMode.WithFriendOnline, MenuEntryMode.Tournament);
        base.Run();
    }

    /// <summary>Nothing was at stake.</summary>
    protected override void ShowOutcome(Archer? winner) => (BattleHandover.EntryMode, BattleHandover.HasFriendGone) = (MenuEntryMode.Tournament, winner is null);

    protected override PlayerStartSyncData Equip(PlayerStartSyncData data) => FriendGear.Equalize(data);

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
