namespace Kelthorn.Look.Tests;

public sealed class EyesTests
{
    /// <summary>Portraits use <c>new Eyes()</c>, which would be half shut if the struct had no constructor without parameters.</summary>
    [Test]
    public void EyesAreOpenByDefault() => Assert.That(new Eyes(), Is.EqualTo(new Eyes(Open: 1)));
}
