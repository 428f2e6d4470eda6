using Kelthorn.Tools.Saving;

namespace Kelthorn.Tools.Tests;

public class SavingTests
{
    [TestCase(ShopGame.Command)]
    [TestCase(LevelMapGame.Command)]
    public void AKilledGameKeepsEverythingReportedAsSaved(string player)
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-saving-").FullName;
        try
        {
            var trial = new KillTrial(player, folder);
            Assert.That(trial.Run(times: 5), $"{trial}");
        }
        finally { Directory.Delete(folder, recursive: true); }
    }
}
