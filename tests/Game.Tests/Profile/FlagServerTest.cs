using System.Globalization;
using System.Numerics;
using System.Text;
using Kelthorn.Customization;
using Kelthorn.Profile;

namespace Kelthorn.Tests.Profile;

/// <summary>Tests the requests to the flag server and the handling of its responses.</summary>
public sealed class FlagServerTest
{
    private const string Login = "/api/game/sa/login/", Flags = "/api/game/sa/flag/data/", Credential = "Basic dXNlcjpwYXNz";

    private readonly List<string> errors = [];
    private LocalServer server = null!;
    private Machine machine = null!;

    [SetUp]
    public void Begin()
    {
        (server, machine) = (new(), new());
        errors.Clear();
        File.WriteAllText(machine.PathOf("client.json"), $$"""
            { "FlagServerBase": "{{server.Address}}", "ProfileServiceBase": "{{server.Address}}", "BasicCredential": "{{Credential}}", "ModerationSecret": "a&b" }
            """);
        server.SetResponse(Login, """{"token":"t","username":"u","more":1}""");
    }

    [TearDown]
    public void End()
    {
        machine.Dispose();
        server.Dispose();
    }

    [Test]
    public void TheLoginSendsThePlayerIdAndAllowsRequests()
    {
        Start();
        Assert.That(ClientAuthenticationService.IsAuthorized);
        var login = server.Requests.Single();
        Assert.That(
            (login.Method, login.Url, login.ContentType, login.Authorization),
            Is.EqualTo(("POST", Login, "application/x-www-form-urlencoded", (string?)null)));
        Assert.That(login.Body, Is.EqualTo($"PLAYER_UUID={ProfileManager.Profile.PlayerUUID}"));
    }

    [Test]
    public void NothingIsSentWithoutALogin()
    {
        server.Responses.Clear();
        Start();
        Assert.That(ClientAuthenticationService.IsAuthorized, Is.False);
        FlagServerService.LoadRandomFlagData(1, 2, _ => Assert.Fail("a response has arrived although nothing was requested"), errors.Add);
        FlagServerService.SendFlag([1], null);
        machine.Stage.Frames(5);
        Assert.That((server.Requests.Count, errors.Count), Is.EqualTo((1, 0)));
    }

    [Test]
    public void NothingIsSentWithoutAServerAddress()
    {
        File.Delete(machine.PathOf("client.json"));
        Start(until: () => ServerCommunication.I.IsInitialized);
        FlagServerService.DownloadRandomModeratedFlag(_ => { }, errors.Add);
        Assert.That((ClientAuthenticationService.IsAuthorized, errors.Count, server.Requests.Count), Is.EqualTo((false, 1, 0)));
    }

    [Test]
    public void RequestsHaveTheFormatThatTheServerExpects()
    {
        var culture = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new("de-DE");
        Start();
        var sticker = new StickerPositionData(7, 1.5f, -2, 0, new(0.5f, 0, 0), new Quaternion(0, 0, 0, 1), 3);

        FlagServerService.LoadRandomFlagData(-1, 5, null, errors.Add);
        FlagServerService.LoadRandomFlagData(2, 5, null, errors.Add);
        FlagServerService.LoadAllFlagsData(
            0, 50, SortOrder.DESCENDING, "updated", [new(ConditionCriteria.NOT_EQUALS, "moderated", FieldType.BOOLEAN, "100%+")], null, errors.Add);
        FlagServerService.SaveFlagData(new() { playerUid = "p", stickersData = [sticker], level = 4 }, null, errors.Add);
        FlagServerService.SendFlag([1, 2, 3], null);
        machine.Await(() => server.Requests.Count == 6 && errors.Count == 4);
        CultureInfo.CurrentCulture = culture;

        string zero = "0.00000000000000000", one = "1.00000000000000000";
        string[] requests = [.. server.Requests.Skip(1).Select(request => $"{request.Method} {request.Url} {request.Body}")];
        Assert.That(requests, Does.Contain($"GET {Flags}one/rnd "));
        Assert.That(requests, Does.Contain($"GET {Flags}one/rnd?parameters=%7B%22minLevel%22%3A2%2C%22maxLevel%22%3A5%7D "));
        Assert.That(requests, Does.Contain($$"""
            POST {{Flags}}all parameters={"startItem":0,"countItems":50,"secret":"a\u0026b","order":"DESCENDING","orderBy":"updated","conditions":[{"criteria":1,"fieldName":"moderated","fieldType":"BOOLEAN","fieldValue":"100\u0025\u002B"}]}
            """));
        Assert.That(requests, Does.Contain($$"""
            POST {{Flags}}save flagData={"playerUid":"p","stickersData":[{"Type":7,"PosX":1.50000000000000000,"PosY":-2.00000000000000000,"Angle":{{zero}},"LocalWorldPosition":{"x":0.50000000000000000,"y":{{zero}},"z":{{zero}}},"Rotation":{"x":{{zero}},"y":{{zero}},"z":{{zero}},"w":{{one}}},"Radius":3.00000000000000000}],"level":4,"moderated":false}
            """));

        var upload = server.Requests.Single(request => request.Url == "/api/game/sa/flag/");
        Assert.That(upload.ContentType, Does.StartWith("multipart/form-data"));
        Assert.That(upload.Body, Does.Contain("EmptyPlayer").And.Contains("\u0001\u0002\u0003"));
        Assert.That(server.Requests.Where(request => request.Authorization is not null), Is.EqualTo(new[] { upload }));
        Assert.That(upload.Authorization, Is.EqualTo(Credential));
    }

    [Test]
    public void ResponsesAreParsedOrReportedAsErrors()
    {
        Start();
        server.SetResponse(
            $"{Flags}one/rnd",
            """{"playerUid":"p","flagUid":"f","level":3,"stickersData":[{"Type":7,"PosX":1,"Rotation":{"w":1}}],"moderated":true,"more":{}}""");
        FlagData? flag = null;
        FlagServerService.LoadRandomFlagData(-1, -1, answer => flag = answer!.GetFlagData(), errors.Add);
        machine.Await(() => flag is not null);
        Assert.That((flag!.playerUid, flag.flagUid, flag.level, flag.moderated, flag.stickersData[0]), Is.EqualTo(("p", "f", 3, true,
            new StickerPositionData { Type = 7, PosX = 1, Rotation = Quaternion.Identity })));

        foreach (string invalidResponse in new[] { "<html>", "[1]", """{"stickersData":null}""", """{"level":"high"}""" })
        {
            errors.Clear();
            server.SetResponse($"{Flags}one/rnd", invalidResponse);
            FlagServerService.LoadRandomFlagData(-1, -1, _ => Assert.Fail(invalidResponse), errors.Add);
            machine.Await(() => errors.Count == 1);
        }

        server.SetResponse($"{Flags}save", "");
        BaseServerDto? emptyResponse = new();
        FlagServerService.SaveFlagData(flag, answer => emptyResponse = answer, errors.Add);
        machine.Await(() => emptyResponse is null);
    }

    [Test]
    public void BotsUseADownloadedFlagIfItIsValid()
    {
        Start();
        byte[] picture = FlagPicture.Encode(FlagPicture.WithSticker(StickerType.StickerHeart));
        server.Responses["/api/game/sa/flag/download/rand/moderated"] = picture;
        bool isDone = false;
        FlagServerService.DownloadRandomModeratedFlag(answer =>
        {
            DefaultFlagImage.SetFlagBytes(answer!.imageData);
            isDone = true;
        }, errors.Add);
        machine.Await(() => isDone);

        Assert.That(DefaultFlagImage.GetFlagBytes(), Is.EqualTo(picture));
        DefaultFlagImage.SetFlagBytes(Encoding.ASCII.GetBytes("no picture"));
        Assert.That(DefaultFlagImage.GetFlagBytes(), Is.EqualTo(DefaultFlagImage.DefaultImage));
    }

    [Test]
    public void FlagsCanBeChosenByLevelAndFiltered()
    {
        var flags = new AllFlagsDataServerDto { flags = [new() { level = 3, moderated = true }, new() { level = 5 }] };
        for (int i = 0; i < 20; i++) Assert.That(flags.GetRandom(3, 5)!.level, Is.EqualTo(3));
        Assert.That(flags.GetRandom(6, 9), Is.Null);
        Assert.That(flags.GetRandom(-1, 0), Is.Not.Null);

        FieldFilterConditions Moderated(string value) => new(ConditionCriteria.EQUALS, "moderated", FieldType.BOOLEAN, value);
        FieldFilterConditions[] conditions = [Moderated("TRUE"), new(ConditionCriteria.LESS, "level", FieldType.INT, "0")];
        Assert.That(flags.flags.Where(flag => FieldFilterConditions.MatchesAll(conditions, flag)), Is.EqualTo(flags.flags[..1]));
        Assert.That(() => Moderated("yes").Matches(flags.flags[0]), Throws.ArgumentException);
    }

    private void Start(Func<bool>? until = null)
    {
        machine.Start();
        ProfileManager.SetProfile(new());
        machine.Stage.Add<ServerCommunication>().Initialize();
        machine.Await(until ?? (() => server.Requests.Count == 1 && ClientAuthenticationService.IsAuthorized == (server.Responses.Count > 0)));
        machine.Stage.Frames(1);
        Thread.Sleep(50);
        machine.Stage.Frames(5);
    }
}
