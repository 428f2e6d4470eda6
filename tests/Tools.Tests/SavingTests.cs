using Kelthorn.Tools.Saving;

namespace Kelthorn.Tools.Tests;

public class SavingTests
{
    [Test]
    public void KilledGameHasLostNothingThatWasReportedAsSaved()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-saving-").FullName;
        try
        {
            var trial = new KillTrial(folder);
            Assert.That(trial.Run(times: 5), $"{trial}");
        }
        finally { Directory.Delete(folder, recursive: true); }
    }
}
