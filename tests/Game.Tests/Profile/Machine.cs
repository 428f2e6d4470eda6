using Kelthorn.Engine;

namespace Kelthorn.Tests.Profile;

/// <summary>
/// A simulated computer on which the game can be started repeatedly. Its files are kept between runs. Only one machine can run at a time.
/// </summary>
internal sealed class Machine : IDisposable
{
    private static HeadlessStage? runningStage;

    public string Folder { get; } = Directory.CreateTempSubdirectory("kelthorn-machine-").FullName;

    public HeadlessStage Stage { get; private set; } = null!;

    public string PathOf(string file) => Path.Combine(Folder, file);

    /// <summary>Ends the running game, whichever machine it is on, and creates an empty stage that uses this machine's files.</summary>
    public void Start()
    {
        runningStage?.Dispose();
        runningStage = Stage = new(dataFolder: Folder) { AllowsErrors = true };
    }

    /// <summary>Runs frames until a condition is met. Fails the test after five minutes.</summary>
    public void Await(Func<bool> condition) => Stage.Await(condition);

    public void Dispose()
    {
        runningStage?.Dispose();
        SafeFile.DeleteFolder(Folder);
    }
}
