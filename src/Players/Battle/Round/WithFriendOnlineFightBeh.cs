using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>
/// An online duel against a friend who has entered the same code. Both players get the equipment of the stronger one. If the friend leaves,
/// the battle is over.
/// </summary>
public sealed class WithFriendOnlineFightBeh(IRoundController round) : OnlineFightBeh(round)
{
    public override void Run()
    {
        BattleHandover.PendingGameMode = GameMode.WithFriendOnline;
        BattleHandover.EntryMode = MenuEntryMode.Tournament;
        base.Run();
    }

    /// <summary>Makes the menus open on the tournament page without showing a result, because nothing was at stake.</summary>
    protected override void ShowOutcome(Archer? winner)
    {
        BattleHandover.EntryMode = MenuEntryMode.Tournament;
        BattleHandover.WasFriendDuelCancelled = winner is null;
    }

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
