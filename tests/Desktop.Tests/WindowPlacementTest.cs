using Kelthorn.Engine;

namespace Kelthorn.Desktop.Tests;

public sealed class WindowPlacementTest
{
    [TestCase(0, 0, 1920, 1040, 1478, 831, TestName = "Default size at the first start")]
    [TestCase(1700, 500, 1920, 1040, 1700, 500, TestName = "Size that the player has chosen")]
    [TestCase(3000, 1900, 1280, 700, 1203, 658, TestName = "Size for a larger screen than the current one")]
    [TestCase(-5, 80, 1920, 1040, 1478, 831, TestName = "Invalid size")]
    [TestCase(100, 80, 1920, 1040, 640, 360, TestName = "Size below the minimum")]
    public void TheWindowFitsTheScreen(int width, int height, int screenWidth, int screenHeight, int expectedWidth, int expectedHeight) =>
        Assert.That(new WindowPlacement(width, height, false, false).FitInto(screenWidth, screenHeight), Is.EqualTo((expectedWidth, expectedHeight)));

    [Test]
    public void ThePlacementIsRestoredAtTheNextStart()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-shape-").FullName;
        var placement = new WindowPlacement(1234, 777, IsMaximised: false, IsFullScreen: true);
        using (var first = new HeadlessStage(dataFolder: folder)) placement.Write(first.Stage.Platform.Preferences);
        using (var second = new HeadlessStage(dataFolder: folder)) Assert.That(WindowPlacement.Read(second.Stage.Platform.Preferences), Is.EqualTo(placement));
        SafeFile.DeleteFolder(folder);
    }
}
