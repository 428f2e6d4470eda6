using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Tools.Saving;

/// <summary>The game that is killed. It has no window, earns one point of experience after the other, saves each of them, and says so.</summary>
internal static class Player
{
    public const string Command = "play", Loaded = "loaded", Saved = "saved", Failed = "failed";

    public static int Play(string folder)
    {
        using var stage = new HeadlessStage(dataFolder: folder) { AllowsFaults = true };
        var provider = new SaveProvider();
        provider.Initialize();
        while (!provider.IsInitialized)
        {
            stage.Frame();
            Thread.Sleep(5);
        }
        Say(Loaded);

        bool? isSafe = null;
        SaveProvider.SaveCompleted += success => isSafe = success;
        while (true)
        {
            ProfileManager.Profile.PlayerExp++;
            SaveProvider.Save(withCloud: false);
            while (isSafe is null) stage.Frame();
            Say(isSafe.Value ? Saved : Failed);
            isSafe = null;
        }
    }

    private static void Say(string what) => Console.Out.WriteLine($"{what} {ProfileManager.Profile.PlayerExp}");
}
