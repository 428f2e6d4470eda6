using Kelthorn.Engine;

namespace Kelthorn.Tests.Profile;

/// <summary>A machine on which the game is started again and again. Its files stay from run to run. Only one machine runs at a time.</summary>
internal sealed class Machine : IDisposable
{
    private static HeadlessStage? running;

    public string Folder { get; } = Directory.CreateTempSubdirectory("kelthorn-machine-").FullName;

    public HeadlessStage Stage { get; private set; } = null!;

    public string PathOf(string file) => Path.Combine(Folder, file);

    public void Start()
    {
        running?.Dispose();
        running = Stage = new(dataFolder: Folder) { AllowsFaults = true };
    }

    /// <inheritdoc cref="RealTime.Await"/>
    public void Await(Func<bool> condition) => Stage.Await(condition);

    public void Dispose()
    {
        running?.Dispose();
        SafeFile.RemoveFolder(Folder);
    }
}
