using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Tests.Battle;

public sealed class DamageReceiversTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private static DamageData ArrowHit => new(0, 0, 1, 0, 6, DamageKind.ArrowRegular);

    [TestCase(0.25f, 30)]
    [TestCase(1.5f, 0)]
    [TestCase(-0.5f, 40)]
    public void LifelessObjectsBlockAFractionOfTheDamage(float prevent, float expected)
    {
        var wall = new SceneObject("wall");
        wall.Add(new StuffDamageReceiver { BlockedFraction = prevent });
        var speaker = new SceneObject("speaker").Add(new SlaveDamageReceiver(wall));
        Assert.That(speaker.TakeHit(new(40), ArrowHit, null, null), Is.EqualTo(expected));
    }

    /// <summary>Both clients use these IDs to refer to the same hit box.</summary>
    [Test]
    public void HitBoxesAreNumberedInOrderOfCreation()
    {
        var boxes = Enumerable.Range(0, 3).Select(_ => new SceneObject("box").Add(new StuffDamageReceiver())).ToArray();
        Assert.That(boxes.Select(box => box.Id), Is.EqualTo(new uint[] { 1, 2, 3 }));
        Assert.That(DamageReceiverController.I.Get(2), Is.SameAs(boxes[1]));
    }

    [Test]
    public void ADollIsPushedWhereItIsHit()
    {
        DollController.Container[] nodes =
        [
            .. Enumerable.Range(0, 2).Select(static i =>
                new DollController.Container(new SceneObject("node") { Position = new(i * 5, 0, 0) }.Add<Body>(), 0.5f * (i + 1))),
        ];
        var doll = new SceneObject("doll").Add(new DollController(nodes));
        doll.Push(1, new Vector2(3, 0));
        doll.Push(9, new Vector2(3, 0));
        Assert.That(nodes.Select(node => node.Body.Velocity.X), Is.EqualTo(new[] { 0f, 3f }));
        Assert.That(doll.GetNode(9), Is.SameAs(nodes[0].Body.Transform));

        new SceneObject("sack", nodes[0].Body.Transform).Add<DollDamageReceiver>().TakeHit(new(10), ArrowHit, null, null);
        Assert.That(nodes[0].Body.Velocity.X, Is.EqualTo(6));
    }
}
