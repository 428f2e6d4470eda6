using Kelthorn.Engine;

namespace Kelthorn.Desktop.Tests;

public sealed class WindowShapeTest
{
    [TestCase(0, 0, 1920, 1040, 1478, 831, TestName = "the first time")]
    [TestCase(1700, 500, 1920, 1040, 1700, 500, TestName = "as he has left it")]
    [TestCase(3000, 1900, 1280, 700, 1203, 658, TestName = "now he has a smaller screen")]
    [TestCase(-5, 80, 1920, 1040, 1478, 831, TestName = "nonsense")]
    [TestCase(100, 80, 1920, 1040, 640, 360, TestName = "too small to see")]
    public void OpensWithinTheScreen(int width, int height, int roomWidth, int roomHeight, int expectedWidth, int expectedHeight) =>
        Assert.That(new WindowShape(width, height, false, false).FitInto(roomWidth, roomHeight), Is.EqualTo((expectedWidth, expectedHeight)));

    [Test]
    public void IsThereAgainAtTheNextStart()
    {
        using var first = new HeadlessStage();
        var shape = new WindowShape(1234, 777, IsMaximised: false, IsFullScreen: true);
        shape.Write(first.Stage.Platform.Preferences);
        string folder = first.Stage.Platform.DataFolder;
        first.Dispose();
        using var second = new HeadlessStage(dataFolder: folder);
        Assert.That(WindowShape.Read(second.Stage.Platform.Preferences), Is.EqualTo(shape));
    }
}
