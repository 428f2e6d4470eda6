using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Creates and manages the obstacles between the archers, and the transporters that move them. IDs are assigned in creation order, so they
/// are the same on both clients.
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
    private int nextSpotIndex;

    /// <summary>
    /// Raised with true when raycasts should pass through moving obstacles, and with false when they should hit them again.
    /// </summary>
    public event Action<bool>? IgnoreRaycastChanged;

    public ObstacleNameRegistry Names { get; } = new();

    /// <summary>The most recently assigned obstacle ID and transporter ID.</summary>
    public (uint, uint) LastIds => (obstacleIds.CurId, transporterIds.CurId);

    /// <summary>All obstacles in creation order.</summary>
    public IReadOnlyCollection<BaseObstacle> Obstacles => obstacles.Values;

    public IReadOnlyList<SpotController> Spots => spots;

    /// <summary>Root objects of all loaded obstacle layouts, excluding the birds.</summary>
    public IReadOnlyList<SceneObject> InstalledObjects => installedObjects;

    public bool HasNoTransporters => transporters.Count == 0;

    bool IPostTurnStep.IsOneShot => false;

    public bool IsActing => transporters.Values.Any(static t => t.IsActing);

    public static string GetObjectTemplate(ObstacleType type) => ObjectFolder + type;

    public static string GetRouteTemplate(string name) => RouteFolder + name;

    public void BuildFromRoundData(NetRoundData data)
    {
        string layout = SettingsProvider.GetObstacleHierarchy().GetObstacleLayout(data);
        LoadLayoutWithBirds(layout, BirdsController.GetMaxBirds(data.StrengthRange));
    }

    public void BuildLayout(World world, int distance, int obstacle, int strengthRange)
    {
        string layout = SettingsProvider.GetObstacleHierarchy().GetObstacleLayout(world, distance, obstacle, strengthRange);
        LoadLayoutWithBirds(layout, BirdsController.GetMaxBirds(strengthRange));
    }

    /// <summary>Loads the obstacle layouts named in the list. The name "Birds" loads the birds.</summary>
    public void BuildFromParams(IReadOnlyList<ObstacleParams>? list)
    {
        foreach (string name in (list ?? []).Select(static o => o.Name))
        {
            if (name == Birds) LoadBirds();
            else LoadLayout(LayoutFolder + name);
        }
    }

    /// <summary>Loads an obstacle layout and, if <paramref name="count"/> isn't 0, the birds.</summary>
    /// <param name="template">Template name of the layout.</param>
    /// <param name="count">Maximum number of birds in the air at the same time.</param>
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

    /// <summary>
    /// Creates an object from a template, or returns null if the template doesn't exist. The object's <see cref="IObstacleControllerPart"/>
    /// components are notified when the round begins and before each turn.
    /// </summary>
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
        spot.Index = nextSpotIndex++;
        spots.Add(spot);
    }

    public void RemoveSpot(SpotController spot) => spots.Remove(spot);

    public void AddMovable(IMovableObstacle obstacle) => movables.Add(obstacle);

    public void RemoveMovable(IMovableObstacle obstacle) => movables.Remove(obstacle);

    public void AddHideable(IHideableObstacle obstacle) => hideables.Add(obstacle);

    /// <summary>Returns whether the direct line between the archers is clear of movable obstacles.</summary>
    public bool IsDirectShotAvailable() => movables.TrueForAll(static m => m.AllowsDirectShot);

    /// <summary>Returns whether an obstacle currently prevents bots from becoming more accurate with each shot.</summary>
    public bool IsDispersionReductionBlocked() => hideables.Exists(static h => h.BlocksDispersionReduction);

    /// <summary>Sets whether raycasts pass through all moving obstacles.</summary>
    public void SetIgnoreRaycast(bool on) => IgnoreRaycastChanged?.Invoke(on);

    /// <summary>Returns the initial state of each obstacle, to send to the opponent's client before the first turn.</summary>
    public SerData[] GetStartObstData() => [.. obstacles.Select(static o => new SerData(o.Key, o.Value.GetStartData()))];

    /// <summary>Returns the initial state of each transporter, to send to the opponent's client before the first turn.</summary>
    public SerData[] GetStartTranspData() => [.. transporters.Select(static t => new SerData(t.Key, t.Value.GetStartData()))];

    public void SetStartObstData(IEnumerable<SerData> data)
    {
        foreach (var (id, bytes) in DistinctById(data))
            if (GetObstacle(id) is { } obstacle) TryApply(obstacle.SetStartData, bytes);
    }

    public void SetStartTranspData(IEnumerable<SerData> data)
    {
        foreach (var (id, bytes) in DistinctById(data))
            if (transporters.GetValueOrDefault(id) is { } transporter) TryApply(transporter.SetStartData, bytes);
    }

    /// <summary>Returns the current position data of each transporter, to send to the opponent's client.</summary>
    public SerData[] GetTurnData() => [.. transporters.Select(static t => new SerData(t.Key, t.Value.GetTurnData()))];

    public void SetTurnData(IEnumerable<SerData> data)
    {
        foreach (var (id, bytes) in DistinctById(data))
            if (transporters.GetValueOrDefault(id) is { } transporter) TryApply(transporter.SetTurnData, bytes);
    }

    /// <summary>
    /// Returns only the first entry for each ID. Otherwise, a modified client could send enough entries to freeze this client until it
    /// counts as disconnected.
    /// </summary>
    public static IEnumerable<SerData> DistinctById(IEnumerable<SerData> data) => data.DistinctBy(static entry => entry.ID);

    /// <summary>Notifies all parts of the layout that the next shooter is in view.</summary>
    public void NotifyTurnPassed() => levelParts.ForEach(static part => part.TurnHandler.OnTurnPassed());

    /// <summary>Starts the transporters that move between turns.</summary>
    public void Begin()
    {
        foreach (var transporter in transporters.Values) transporter.Begin();
    }

    void IPostTurnStep.Dispose() { }

    // For tests and debugging

    public void ShowObstacles(bool on) => installedObjects.ForEach(layout => layout.SetActive(on));

    public void ShowBirds(bool on) => birds?.SetActive(on);

    public void AllAway() => ForEachFly(static fly => fly.Away());

    public void AllBack() => ForEachFly(static fly => fly.Back());

    public void AllReset() => ForEachFly(static fly => fly.ResetPosition());

    public void ForEachFly(Action<IFly> action)
    {
        foreach (var fly in obstacles.Values.OfType<IFly>().ToArray()) action(fly);
    }

    public void EnableRespawnAll() => spots.ForEach(static spot => spot.StaysWhenEmpty = true);

    public void RespawnAll() => spots.ForEach(static spot => spot.Respawn());

    protected override void OnCreated()
    {
        PostTurnStep.I.Add(this);
        Listen(() => RoundController.RoundStarted += OnRoundStarted, () => RoundController.RoundStarted -= OnRoundStarted);
    }

    protected override void Dispose() { }

    /// <summary>
    /// Passes data from the opponent's client to an object. Invalid data is only logged, so that the remaining objects still receive their
    /// data.
    /// </summary>
    private void TryApply(Action<byte[]?> apply, byte[]? data)
    {
        try
        {
            apply(data);
        }
        catch (BadRecordException error)
        {
            this.LogDebug($"ObstaclesController:: {error.Message}");
        }
    }

    private void OnRoundStarted()
    {
        RoundController.RoundStarted -= OnRoundStarted;
        foreach (var transporter in transporters.Values) transporter.Activate();
        levelParts.ForEach(static part => part.Activate());
    }
}
