/*
 * Packs and unpacks gzip data on its way through another stream, which the wrapper owns.
 * GzipOutput pushes what zlib has ready to its target; GzipInput pulls from its source when zlib
 * has run out of input. Both keep zlib's state between calls.
 */
#include "engine/data/Files.h"

#include <zlib.h>

#include <array>

namespace engine {

namespace {

constexpr int GzipFormat = 15 + 16;  // the largest window, and gzip's header around it
using Buffer = std::array<std::uint8_t, 1 << 15>;

class GzipOutput final : public OutputStream {
public:
    explicit GzipOutput(std::unique_ptr<OutputStream> to) : _to(std::move(to)) {
        deflateInit2(&_packer, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipFormat, 8, Z_DEFAULT_STRATEGY);
    }
    // Frees zlib's state without finishing the stream, so dropping this without Close leaves the
    // packed data cut off.
    ~GzipOutput() override { deflateEnd(&_packer); }

    void Write(std::span<const std::uint8_t> bytes) override { Pack(bytes, Z_NO_FLUSH); }
    void Close() override {
        // Writes what zlib still holds, and gzip's trailer, while the target is open.
        Pack({}, Z_FINISH);
        _to->Close();
    }

private:
    void Pack(std::span<const std::uint8_t> bytes, int flush) {
        _packer.next_in = const_cast<Bytef*>(bytes.data());
        _packer.avail_in = static_cast<uInt>(bytes.size());
        // A full buffer means that more output may be waiting, so this goes on until some room is
        // left: 40,000 packed bytes leave as 32,768 and 7,232.
        do {
            _packer.next_out = _buffer.data();
            _packer.avail_out = static_cast<uInt>(_buffer.size());
            deflate(&_packer, flush);
            _to->Write(std::span(_buffer).first(_buffer.size() - _packer.avail_out));
        } while (_packer.avail_out == 0);
    }

    std::unique_ptr<OutputStream> _to;
    z_stream _packer{};
    Buffer _buffer;
};

class GzipInput final : public InputStream {
public:
    explicit GzipInput(std::unique_ptr<InputStream> from) : _from(std::move(from)) {
        inflateInit2(&_unpacker, GzipFormat);
    }
    ~GzipInput() override { inflateEnd(&_unpacker); }

    std::size_t Read(std::span<std::uint8_t> buffer) override {
        _unpacker.next_out = buffer.data();
        _unpacker.avail_out = static_cast<uInt>(buffer.size());
        // Returning 0 would mean the end, so this goes on until at least one byte is out; input
        // such as the gzip header yields none.
        while (!_isAtEnd && _unpacker.avail_out == buffer.size()) {
            // Unused input stays in _buffer for the next call, so it is refilled only once zlib
            // has taken it all.
            if (_unpacker.avail_in == 0) {
                _unpacker.next_in = _buffer.data();
                _unpacker.avail_in = static_cast<uInt>(_from->Read(_buffer));
            }
            // At the end of its input zlib reports that it could make no progress.
            int result = inflate(&_unpacker, Z_NO_FLUSH);
            if (result != Z_OK && result != Z_STREAM_END) throw FormatError("A packed file is broken or cut off.");
            _isAtEnd = result == Z_STREAM_END;
        }
        return buffer.size() - _unpacker.avail_out;
    }

private:
    std::unique_ptr<InputStream> _from;
    z_stream _unpacker{};
    Buffer _buffer;
    bool _isAtEnd = false;
};

}  // namespace

std::unique_ptr<OutputStream> Gzip(std::unique_ptr<OutputStream> to) {
    return std::make_unique<GzipOutput>(std::move(to));
}
std::unique_ptr<InputStream> Gunzip(std::unique_ptr<InputStream> from) {
    return std::make_unique<GzipInput>(std::move(from));
}

}  // namespace engine
