using System.Numerics;

namespace Kelthorn.Tools.SoundLab;

internal static class FourierTransform
{
    /// <summary>
    /// Replaces the samples of a sound with its frequency spectrum, using an FFT. The number of samples must be a power of two.
    /// </summary>
    public static void Transform(Complex[] values)
    {
        // Reorder the samples by reversing the bits of their indices. The steps below rely on this order.
        for (int i = 1, j = 0; i < values.Length; i++)
        {
            int bit = values.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1) j ^= bit;
            j ^= bit;
            if (i < j) (values[i], values[j]) = (values[j], values[i]);
        }

        for (int size = 2; size <= values.Length; size <<= 1)
        {
            var rotation = Complex.FromPolarCoordinates(1, -Math.Tau / size);
            for (int start = 0; start < values.Length; start += size) Combine(values.AsSpan(start, size), rotation);
        }
    }

    /// <summary>Combines the spectra of a signal's even and odd samples into the spectrum of the whole signal.</summary>
    /// <param name="values">The two spectra, one in each half. Replaced by the result.</param>
    /// <param name="rotation">Phase shift from one frequency bin to the next, as a complex number with magnitude 1.</param>
    private static void Combine(Span<Complex> values, Complex rotation)
    {
        int half = values.Length / 2;
        Complex factor = 1;
        for (int k = 0; k < half; k++, factor *= rotation)
        {
            var (a, b) = (values[k], values[k + half] * factor);
            values[k] = a + b;
            values[k + half] = a - b;
        }
    }
}
