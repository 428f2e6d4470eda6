/*
 * Checks when the different kinds of singletons are created, found and released. The instances are
 * reached through static properties but depend on the current stage, so each test gets a new
 * HeadlessStage and disposes it afterwards. Single has to be added to a scene, while Lazy and Data
 * come into being on first access and Manager through explicit initialisation.
 */
using Kelthorn.Engine;

namespace Morvek.Common.Tests;

public sealed class SingletonTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private sealed class Single : SingleBehaviour<Single>
    {
        public Action OnConstruct { get; set; } = () => { };
        public int ConstructCount { get; private set; }
        public int CleanUpCount { get; private set; }

        /// <summary>
        /// The hook runs before the counter, so a Construct that throws is not counted.
        /// </summary>
        protected override void Construct()
        {
            OnConstruct();
            ConstructCount++;
        }

        protected override void CleanUp() => CleanUpCount++;
    }

    /// <summary>
    /// Added before Single on the same object, this asks for the instance while the object is still
    /// being built. Single must then be constructed early, but not a second time when its own turn
    /// comes.
    /// </summary>
    private sealed class EarlyUser : Component
    {
        protected override void OnCreated() => _ = Single.I;
    }

    [Test]
    public void ASceneSingletonIsConstructedAndCleanedUpOnce()
    {
        Assert.That(() => Single.I, Throws.InvalidOperationException.With.Message.EqualTo("There is no any instance of Single."));
        var single = Templates.Build(() =>
        {
            var root = new SceneObject("root");
            root.Add<EarlyUser>();
            return root.Add<Single>();
        });
        Assert.That((Single.I, single.ConstructCount), Is.EqualTo((single, 1)));

        // Neither the creation nor the destruction of a second instance may affect the registered
        // one.
        stage.Add<Single>().Object.DestroyNow();
        Assert.That(Single.I, Is.SameAs(single), "further instances are ignored");

        single.Dispose();
        Assert.That((Single.Exists, single.CleanUpCount), Is.EqualTo((false, 1)));
        // A further frame must not lead to a second clean-up.
        stage.Frame();
        Assert.That(single.CleanUpCount, Is.EqualTo(1));
    }

    [Test]
    public void ASingletonIsUsableAfterAnErrorInConstruct()
    {
        stage.AllowsErrors = true;
        bool fails = true;
        // Reading Single.I inside its own Construct is a recursive access, which the stage records
        // as an error. The flag is then cleared so that the next access can succeed with the same
        // instance.
        var single = stage.Add<Single>(it => it.OnConstruct = () => { if (fails) _ = Single.I; });
        Assert.That(stage.Errors.Single(), Does.Contain("The instance of Single is being configured. Avoid recursive calls."));
        fails = false;
        Assert.That(Single.I, Is.SameAs(single));
    }

    private sealed class Lazy : MonoSingleton<Lazy>
    {
        protected override void Dispose() { }
    }

    private sealed class Manager : StrictSingleton<Manager>
    {
        protected override void OnInit() => Object.MakePersistent();
    }

    private sealed class Data : ScriptableSingleton<Data>;

    [Test]
    public void SingletonsLiveAsLongAsTheirSceneOrStage()
    {
        stage.Stage.Scenes.Register("Next", () => { });
        var (lazy, data) = (Lazy.I, Data.I);
        Manager.InitInstanceFromPrefab(() => new SceneObject().Add<Manager>());
        var manager = Manager.Instance;
        // An instance exists already, so this must keep it. The assertion below compares with the
        // manager from the first call.
        Manager.InitInstanceFromEmptyGameObject();

        stage.Stage.Scenes.Load("Next");
        stage.Frame();
        // The manager survives the scene change because OnInit makes its object persistent. Lazy
        // belongs to the old scene, so the next access creates another one.
        Assert.That((Manager.Instance, manager.Name, Data.I), Is.EqualTo((manager, "[Manager]", data)));
        Assert.That(Lazy.Exists, Is.False);
        Assert.That(Lazy.I, Is.Not.SameAs(lazy));

        stage.Dispose();
        // TearDown disposes whatever is in the field, so the new stage is cleaned up there.
        stage = new HeadlessStage();
        Assert.That((Lazy.Exists, Data.Exists, Manager.Exists), Is.EqualTo((false, false, false)));
    }
}
