namespace Kelthorn.Ui;

public static class PropertySetUtility
{
    /// <summary>Sets a field, and tells whether it had another value before.</summary>
    public static bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return false;
        field = value;
        return true;
    }
}
