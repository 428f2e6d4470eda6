using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Everything that stands, hangs and flies between the archers. It puts up the layout of a level and numbers what is in it, in the order in which it is made:
/// two games that build the same layout speak of the same things by these numbers.
/// </summary>
public sealed class ObstaclesController : MonoSingleton<ObstaclesController>, IPostTurnStep, IDebugLogger
{
    public const string LayoutFolder = "Prefabs/Obstacles/";

    private const string ObjectFolder = LayoutFolder + "Objects/", RouteFolder = LayoutFolder + "Routes/";
    private const string Birds = "Birds";

    private readonly IDCounter transporterIds = new(), obstacleIds = new();
    private readonly SortedDictionary<uint, Transporter> transporters = [];
    private readonly SortedDictionary<uint, BaseObstacle> obstacles = [];
    private readonly List<SpotController> spots = [];
    private readonly List<IObstacleControllerPart> levelParts = [];
    private readonly List<SceneObject> installedObjects = [];
    private readonly List<IMovableObstacle> movables = [];
    private readonly List<IHideableObstacle> hideables = [];
    private SceneObject? birds;
    private int spotsSoFar;

    /// <summary>Lines shall pass through all obstacles for a while, or no longer.</summary>
    public event Action<bool>? IgnoreRaycastChanged;

    public ObstacleNameRegistry Names { get; } = new();

    /// <summary>That were handed out to obstacles and transporters.</summary>
    public (uint, uint) LastIds => (obstacleIds.CurId, transporterIds.CurId);

    /// <summary>In the order in which they were made.</summary>
    public IReadOnlyCollection<BaseObstacle> Obstacles => obstacles.Values;

    public IReadOnlyList<SpotController> Spots => spots;

    /// <summary>The layouts that were put up.</summary>
    public IReadOnlyList<SceneObject> InstalledObjects => installedObjects;

    public bool HasNoTransporters => transporters.Count == 0;

    bool IPostTurnStep.IsOneShot => false;

    public bool IsActing => transporters.Values.Any(static t => t.IsActing);

    public static string GetObjectTemplate(ObstacleType type) => ObjectFolder + type;

    public static string GetRouteTemplate(string name) => RouteFolder + name;

    public void BuildFromRoundData(NetRoundData data) =>
        LoadLayoutWithBirds(SettingsProvider.GetObstacleHierarchy().GetObstacleLayout(data), BirdsController.CountFor(data.StrengthRange));

    public void BuildLayout(World world, int distance, int obstacle, int strengthRange) =>
        LoadLayoutWithBirds(SettingsProvider.GetObstacleHierarchy().GetObstacleLayout(world, distance, obstacle, strengthRange), BirdsController.CountFor(strengthRange));

    /// <summary>Layouts by their names; "Birds" stands for the birds.</summary>
    public void BuildFromParams(IReadOnlyList<ObstacleParams>? list)
    {
        foreach (string name in (list ?? []).Select(static o => o.Name))
        {
            if (name == Birds) LoadBirds();
            else LoadLayout(LayoutFolder + name);
        }
    }

    /// <param name="template">Of the layout.</param>
    /// <param name="count">Of birds at a time.</param>
    public void LoadLayoutWithBirds(string template, int count)
    {
        LoadLayout(template);
        if (count == 0) return;
        LoadBirds();
        BirdsController.I.MaxBirdsValue = count;
    }

    public void LoadLayout(string template)
    {
        if (InstallTemplate(template) is { } layout) installedObjects.Add(layout);
    }

    public void LoadBirds() => birds = InstallTemplate(LayoutFolder + Birds);

    /// <summary>If it takes part in the course of the battle, it will be told of it.</summary>
    public SceneObject? InstallTemplate(string template)
    {
        var made = Templates.Create(template, Transform);
        if (made is not null) levelParts.AddRange(made.GetAll<IObstacleControllerPart>());
        return made;
    }

    public void AddObstacle(BaseObstacle obstacle)
    {
        obstacle.Id = obstacleIds.GetNewId();
        obstacles[obstacle.Id] = obstacle;
        Names.Add(obstacle.Id, obstacle.Name);
    }

    public void RemoveObstacle(uint id) => obstacles.Remove(id);

    public BaseObstacle? GetObstacle(uint id) => obstacles.GetValueOrDefault(id);

    public void AddTransporter(Transporter transporter)
    {
        transporter.Id = transporterIds.GetNewId();
        transporters[transporter.Id] = transporter;
    }

    public void RemoveTransporter(uint id) => transporters.Remove(id);

    public void AddSpot(SpotController spot)
    {
        spot.Index = spotsSoFar++;
        spots.Add(spot);
    }

    public void RemoveSpot(SpotController spot) => spots.Remove(spot);

    public void AddMovable(IMovableObstacle obstacle) => movables.Add(obstacle);

    public void RemoveMovable(IMovableObstacle obstacle) => movables.Remove(obstacle);

    public void AddHideable(IHideableObstacle obstacle) => hideables.Add(obstacle);

    /// <summary>Nothing that moves stands on the straight line between the archers.</summary>
    public bool IsDirectShotAvailable() => movables.TrueForAll(static m => m.AllowsDirectShot);

    /// <summary>Bots don't get any better from shot to shot at the moment.</summary>
    public bool IsDispersionReductionBlocked() => hideables.Exists(static h => h.BlocksDispersionReduction);

    public void SetIgnoreRaycast(bool on) => IgnoreRaycastChanged?.Invoke(on);

    /// <summary>What the other player's game has to know of the obstacles before the first turn.</summary>
    public SerData[] GetStartObstData() => [.. obstacles.Select(static o => new SerData(o.Key, o.Value.GetStartData()))];

    /// <inheritdoc cref="GetStartObstData"/>
    public SerData[] GetStartTranspData() => [.. transporters.Select(static t => new SerData(t.Key, t.Value.GetStartData()))];

    public void SetStartObstData(IEnumerable<SerData> data)
    {
        foreach (var (id, bytes) in OncePerThing(data))
            if (GetObstacle(id) is { } obstacle) Tell(obstacle.SetStartData, bytes);
    }

    public void SetStartTranspData(IEnumerable<SerData> data)
    {
        foreach (var (id, bytes) in OncePerThing(data))
            if (transporters.GetValueOrDefault(id) is { } transporter) Tell(transporter.SetStartData, bytes);
    }

    /// <summary>Where the transporters are.</summary>
    public SerData[] GetTurnData() => [.. transporters.Select(static t => new SerData(t.Key, t.Value.GetTurnData()))];

    public void SetTurnData(IEnumerable<SerData> data)
    {
        foreach (var (id, bytes) in OncePerThing(data))
            if (transporters.GetValueOrDefault(id) is { } transporter) Tell(transporter.SetTurnData, bytes);
    }

    /// <summary>A changed game could say so much of one thing, or of what isn't there, that this game stands still and counts as gone.</summary>
    public static IEnumerable<SerData> OncePerThing(IEnumerable<SerData> data) => data.DistinctBy(static word => word.ID);

    /// <summary>The next shooter has come into view.</summary>
    public void NotifyTurnPassed() => levelParts.ForEach(static part => part.TurnHandler.OnTurnPassed());

    /// <summary>Each transporter makes its move between two turns.</summary>
    public void Begin()
    {
        foreach (var transporter in transporters.Values) transporter.Begin();
    }

    void IPostTurnStep.Dispose() { }

    // For trials

    public void ShowObstacles(bool on) => installedObjects.ForEach(layout => layout.SetActive(on));

    public void ShowBirds(bool on) => birds?.SetActive(on);

    public void AllAway() => ForEachFly(static fly => fly.Away());

    public void AllBack() => ForEachFly(static fly => fly.Back());

    public void AllReset() => ForEachFly(static fly => fly.ResetPosition());

    public void ForEachFly(Action<IFly> action)
    {
        foreach (var fly in obstacles.Values.OfType<IFly>().ToArray()) action(fly);
    }

    public void EnableRespawnAll() => spots.ForEach(static spot => spot.KeepsAfterDestroy = true);

    public void RespawnAll() => spots.ForEach(static spot => spot.Respawn());

    protected override void OnCreated()
    {
        PostTurnStep.I.Add(this);
        Listen(() => RoundController.RoundStarted += OnRoundStarted, () => RoundController.RoundStarted -= OnRoundStarted);
    }

    protected override void Dispose() { }

    /// <summary>What the other player's game says of one thing must not keep it from hearing of the next.</summary>
    private void Tell(Action<byte[]?> take, byte[]? word)
    {
        try { take(word); }
        catch (BadRecordException error) { this.LogDebug($"ObstaclesController:: {error.Message}"); }
    }

    private void OnRoundStarted()
    {
        RoundController.RoundStarted -= OnRoundStarted;
        foreach (var transporter in transporters.Values) transporter.Activate();
        levelParts.ForEach(static part => part.Activate());
    }
}
