module.exports = require('../shareModules')(__dirname, ['node_modules', 'src', 'assets', 'scripts/bench']);
