using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tests.Multiplayer;

public sealed class NetworkControlTest
{
    private HeadlessStage stage = null!;
    private PairedLink opponent = null!;
    private int meetingCount;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        (var own, opponent) = PairedLink.Create();
        NetworkControlFactory.CreateLink = () => own;
        meetingCount = 0;
        MsgDispatcher.RoomConnected += OnRoomConnected;
    }

    [TearDown]
    public void TearDown()
    {
        MsgDispatcher.RoomConnected -= OnRoomConnected;
        stage.Dispose();
        NetworkControlFactory.CreateLink = null;
    }

    /// <summary>
    /// Two players may have copies of the same data folder. They can only be matched with each other if their IDs differ.
    /// </summary>
    [Test]
    public void ACopiedDataFolderBelongsToAnotherPlayer()
    {
        string own = PlayerSecret.PublicId;
        string copy = Directory.CreateTempSubdirectory("kelthorn-copy-").FullName;
        Assert.That(PlayerSecret.PublicId, Is.EqualTo(own));
        foreach (string file in Directory.GetFiles(stage.Stage.Platform.DataFolder))
            File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        stage.Dispose();

        stage = new HeadlessStage(dataFolder: copy);
        Assert.That(PlayerSecret.PublicId, Is.Not.EqualTo(own));
        SafeFile.DeleteFolder(copy);
    }

    [Test]
    public void TwoSearchingPlayersMeetInARoom()
    {
        Assert.That((NetworkFacade.IsSignedIn, NetworkRunner.Exists), Is.EqualTo((false, false)), "the connection is only created when it is needed");
        NetworkFacade.SignIn();
        Assert.That(stage.RunUntil(() => NetworkFacade.IsSignedIn));
        NetworkFacade.StartMatchmaking(strength: 900, elo: 100, arenaLevel: 1);
        Assert.That(stage.RunUntil(() => NetworkFacade.IsInRoom));
        Assert.That((meetingCount, NetworkFacade.GetOpponentUserId()), Is.EqualTo((0, "")));

        opponent.JoinOrCreate("any", new RoomPlan(1000, 0, null));
        opponent.Pump();
        Assert.That(stage.RunUntil(() => meetingCount > 0));
        Assert.That(
            (NetworkFacade.IsMasterClient, NetworkFacade.RoomPlayerCount, NetworkFacade.GetOpponentUserId()),
            Is.EqualTo((true, 2, opponent.UserId)));
    }

    private void OnRoomConnected() => meetingCount++;
}
