using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// Channels for setting up a battle. The left player's client chooses the level. Each message that sets something is only accepted once.

public sealed class RoundSetChannel : RecordChannel<NetRoundData>
{
    public override bool IsTimed => false;

    protected override bool IsPossible(NetRoundData data) =>
        RemoteOpponent.SetsUpLevel && MultiplayerStuff.I.RoundData is null && SettingsProvider.GetObstacleHierarchy().HasLayout(data);

    protected override void Apply(NetRoundData data) => MultiplayerStuff.I.RoundData = data;
}

public sealed class ObstStartSync1Channel : RecordChannel<SerData[]>
{
    public override bool IsTimed => false;

    protected override bool IsPossible(SerData[] data) => RemoteOpponent.SetsUpLevel && MultiplayerStuff.I.ObstacleSync1 is null;

    protected override void Apply(SerData[] data) => MultiplayerStuff.I.ObstacleSync1 = data;
}

public sealed class ObstStartSync2Channel : RecordChannel<SerData[]>
{
    public override bool IsTimed => false;

    protected override bool IsPossible(SerData[] data) => RemoteOpponent.SetsUpLevel && MultiplayerStuff.I.ObstacleSync2 is null;

    protected override void Apply(SerData[] data) => MultiplayerStuff.I.ObstacleSync2 = data;
}

public sealed class PlayerStartSyncChannel : RecordChannel<PlayerStartSyncData>
{
    public override bool IsTimed => false;

    protected override bool IsPossible(PlayerStartSyncData data) =>
        MultiplayerStuff.HasRemoteOpponent
        && !MultiplayerStuff.I.OpponentDataReceived
        && data.Loc == RemoteOpponent.ArcherLocation
        && StartDataCheck.IsPossible(data);

    protected override void Apply(PlayerStartSyncData data)
    {
        this.LogMatchmaking("PlayerStartSyncChannel");
        MultiplayerStuff.I.SetOpponentData(StartDataCheck.Clean(data, NetworkFacade.GetOpponentUserId()));
    }
}

public sealed class SceneReadyChannel : PlainChannel
{
    public override bool IsTimed => false;

    protected override bool IsPossible => MultiplayerStuff.HasRemoteOpponent;

    protected override void Apply()
    {
        this.LogMatchmaking("SceneReadyChannel");
        MultiplayerStuff.I.IsPeerSceneReady = true;
    }
}
